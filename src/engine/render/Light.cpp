/*
 * Keeps the enabled lights in one list, in the order in which they were enabled.
 */
#include "engine/render/Light.h"

namespace engine {

BIND(Light, kind, color, intensity, range, cullingMask, castsShadows)

namespace {
std::vector<Light*> activeLights;
}

// Enabling or disabling a light changes the list, so don't keep the span across that.
std::span<Light* const> Light::All() { return activeLights; }
void Light::OnEnable() { activeLights.push_back(this); }
void Light::OnDisable() { std::erase(activeLights, this); }

}  // namespace engine
