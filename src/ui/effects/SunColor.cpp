#include "ui/effects/SunColor.h"

#include "content/AssetManager.h"
#include "engine/render/Environment.h"

BIND(SunColor, name, kvLightColor, kvAmbientColor)

void SunColor::OnCreate() {
    Material::Globals().Set("kvLightColor", kvLightColor);
    Material::Globals().Set("kvAmbientColor", kvAmbientColor);
    Material::Globals().Set("kvMiddle", Vector4(0, 0, 1, 0));  // the light is even, unless the city changes that
    Environment::Current().sky =
        name.empty() ? nullptr : AssetManager::Instance()->LoadMaterial(name, "ArtPrefab/Sky/");
}
