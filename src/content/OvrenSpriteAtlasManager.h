#pragma once
#include "core/Singleton.h"
#include "engine/content/Assets.h"

// Loads an atlas when the game requests one of its sprites and the atlas isn't loaded yet.
class OvrenSpriteAtlasManager : public Singleton<OvrenSpriteAtlasManager> {
public:
    void OnCreate() override;
    void OnDisable() override;

private:
    BOUND(OvrenSpriteAtlasManager)
    void RequestAtlas(const std::string& name, const Assets::AtlasAnswer& answer);
};
