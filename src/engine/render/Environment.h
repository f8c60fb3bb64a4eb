#pragma once
#include "engine/Engine.h"
#include "engine/render/Material.h"

namespace engine {

// Fog, sky and precomputed light of the scene.
class Environment : public Module {
public:
    static Environment& Current() { return Engine::Get<Environment>(); }

    bool hasFog = false;
    Color fogColor{0.74f, 0.85f, 0.95f, 1};
    float fogDensity = 0.004f;
    Ref<Material> sky;  // null means the standard blue sky

    // The precomputed light of a part of the scene. Each Renderer refers to its lightmap by its index in `lightmaps`.
    // So far no scene has lightmaps.
    struct Lightmap {
        Ref<Texture> color, direction, shadowMask;  // only `color` is used for drawing; any of them may be null
    };
    std::vector<Lightmap> lightmaps;
};

// Sets the scene's fog when its object is created.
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
