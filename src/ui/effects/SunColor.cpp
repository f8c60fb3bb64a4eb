#include "ui/effects/SunColor.h"

#include "content/AssetManager.h"
#include "engine/render/Environment.h"

BIND(SunColor, name, kvLightColor, kvAmbientColor)

void SunColor::OnCreate() {
    Material::Globals().Set("kvLightColor", kvLightColor);
    Material::Globals().Set("kvAmbientColor", kvAmbientColor);
    Environment::Current().sky =
        name.empty() ? nullptr : AssetManager::Instance()->LoadMaterial(name, "ArtPrefab/Sky/");
}
