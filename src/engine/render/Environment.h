#pragma once
#include "engine/Component.h"
#include "engine/Engine.h"
#include "engine/render/Material.h"

namespace engine {

// The air and the light of the scene.
class Environment : public Module {
public:
    static Environment& Current() { return Engine::Get<Environment>(); }

    bool hasFog = false;
    Color fogColor{0.74f, 0.85f, 0.95f, 1};
    float fogDensity = 0.004f;
    Ref<Material> sky;  // nothing: a plain blue one

    // Light that was worked out beforehand; renderers say which of them they use.
    struct Lightmap {
        Ref<Texture> color, direction, shadowMask;  // only the colour is drawn; it may be missing
    };
    std::vector<Lightmap> lightmaps;
};

// What a scene says about its air. It holds from the moment when the object is created.
class SceneLook : public Component {
public:
    void OnCreate() override;

private:
    BOUND(SceneLook)

    bool hasFog_ = false;
    Color fogColor_{0.74f, 0.85f, 0.95f, 1};
    float fogDensity_ = 0.004f;
};

}  // namespace engine
