#include "engine/render/Light.h"

namespace engine {

BIND(Light, kind, color, intensity, range, cullingMask, castsShadows)

namespace {
std::vector<Light*> active;
}

std::span<Light* const> Light::All() { return active; }
void Light::OnEnable() { active.push_back(this); }
void Light::OnDisable() { std::erase(active, this); }

}  // namespace engine
