/*
 * Answers the engine's requests for atlases by loading them through AssetManager, under its
 * default tag.
 */
#include "content/OvrenSpriteAtlasManager.h"

#include "content/AssetManager.h"
#include "engine/content/SpriteAtlas.h"

BIND(OvrenSpriteAtlasManager)

void OvrenSpriteAtlasManager::OnCreate() {
    Singleton::OnCreate();
    // Only the registered instance subscribes, so that a duplicate object doesn't answer the same
    // request again.
    if (IsInstance()) Assets::Current().onAtlasWanted.Add(this, &OvrenSpriteAtlasManager::RequestAtlas);
}

void OvrenSpriteAtlasManager::OnDisable() {
    Assets::Current().onAtlasWanted.Remove(this, &OvrenSpriteAtlasManager::RequestAtlas);
}

void OvrenSpriteAtlasManager::RequestAtlas(const std::string& name, const Assets::AtlasAnswer& answer) {
    // A missing atlas gets no answer at all, rather than an empty one.
    if (auto atlas = AssetManager::Instance()->GetSpriteAtlas(name)) answer(std::move(atlas));
}
