#pragma once
#include "engine/render/Material.h"
#include "engine/render/gl/Framebuffer.h"

namespace engine {

// Sets up the graphics device for each material with which one picture is drawn.
class Brush {
public:
    explicit Brush(const Framebuffer& target);

    // Values of the current picture that all shaders may read: the view, the time, the fog.
    ShaderValues values;
    bool testsDepth = true;

    struct Paint {
        const Material& material;
        const ShaderValues* overrides = nullptr;
        Ref<Texture> texture;  // replaces the material's own texture; null keeps it
        const ShaderValues* lights = nullptr;
        uint32_t features = 0;
        bool isMirrored = false;
    };
    void Take(const Paint& paint);

    // Returns whether things of this material can be seen through, and so must be drawn from far to near.
    static bool IsSeeThrough(const Material& material);

private:
    void TakeBackdrop();

    const Framebuffer& target_;
};

}  // namespace engine
