#pragma once
#include "engine/render/Texture.h"
#include "engine/render/gl/DeviceMesh.h"

namespace engine {

class Framebuffer;
class ImageProfile;
class ShaderValues;

// Improves a picture after the scene has been drawn: smooths its edges, changes its colours, blurs it.
class Finisher {
public:
    void Finish(const Ref<RenderTexture>& from, const Framebuffer& to, const ImageProfile* profile, bool smooths);

private:
    Ref<Texture> Soften(const Ref<RenderTexture>& from);
    void Fill(const Framebuffer& to, const char* shader, uint32_t features, const ShaderValues& values);

    Ref<RenderTexture> small_, smallToo_;
    InstanceBuffer instances_;
};

}  // namespace engine
