#include "engine/render/Environment.h"

namespace engine {

BIND(SceneLook, hasFog_, fogColor_, fogDensity_, sky_, lightColor_, ambientColor_)

void SceneLook::OnCreate() {
    Environment& environment = Environment::Current();
    environment.hasFog = hasFog_;
    environment.fogColor = fogColor_;
    environment.fogDensity = fogDensity_;
    environment.sky = sky_;
    Material::Globals().Set("kvLightColor", lightColor_);
    Material::Globals().Set("kvAmbientColor", ambientColor_);
}

}  // namespace engine
