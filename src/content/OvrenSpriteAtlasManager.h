#pragma once
#include "core/Singleton.h"
#include "engine/content/Assets.h"

// Brings atlases to pictures that refer to them before they are loaded.
class OvrenSpriteAtlasManager : public Singleton<OvrenSpriteAtlasManager> {
public:
    void OnCreate() override;
    void OnDisable() override;

private:
    BOUND(OvrenSpriteAtlasManager)
    void RequestAtlas(const std::string& name, const Assets::AtlasAnswer& answer);
};
