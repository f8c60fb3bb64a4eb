#pragma once
#include "engine/Layers.h"

namespace engine {

// Lights the scene. The brightest directional light is the sun. Only the sun can cast shadows.
class Light : public Component {
public:
    static std::span<Light* const> All();  // all active lights

    enum class Kind { Directional, Point };
    Kind kind = Kind::Directional;
    Color color;
    float intensity = 1;
    float range = 10;                     // distance that a point light reaches
    // Layers of the objects that this light reaches. Models in windows have lamps of their own, so that they look the
    // same in every scene.
    uint32_t cullingMask = Layers::kAll & ~(1u << Layers::kUI);
    bool castsShadows = true;

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Light)
};

}  // namespace engine
