/*
 * Copies the fog settings of a component into the shared `Environment` when the component is
 * created.
 */
#include "engine/render/Environment.h"

namespace engine {

BIND(SceneLook, hasFog_, fogColor_, fogDensity_)

void SceneLook::OnCreate() {
    Environment& environment = Environment::Current();
    environment.hasFog = hasFog_;
    environment.fogColor = fogColor_;
    environment.fogDensity = fogDensity_;
}

}  // namespace engine
