/*
 * Draws the finished picture into a framebuffer in one pass over the whole target, with optional
 * smoothing, colour changes and a blurred copy mixed in. Finish collects features and values, lets
 * Soften prepare the blurred copy if the profile asks for it, and hands both to Fill. Each pass
 * goes through Fill, which sets the device state it needs and doesn't restore it.
 */
#include "engine/render/gl/Finisher.h"

#include <epoxy/gl.h>

#include "engine/render/ImageEffect.h"
#include "engine/render/gl/Framebuffer.h"
#include "engine/render/gl/Program.h"

namespace engine {

namespace {
constexpr int kSmaller = 4;  // the blurred picture has a quarter of the width and height
}

void Finisher::Finish(const Ref<RenderTexture>& from, const Framebuffer& to, const ImageProfile* profile,
                      bool smooths) {
    ShaderValues values;
    uint32_t features = smooths ? kSmooth : kNothing;
    if (profile) {
        features |= kGraded;
        values.Set("_Grade", Vector4(profile->saturation, profile->contrast, profile->brightness, profile->vignette));
        values.Set("_Tint", profile->tint);
        // Without shine and blur the five passes of Soften are saved.
        if (profile->shine > 0 || profile->blur > 0) {
            features |= kSoft;
            values.Set("_SoftTex", Soften(from));
            values.Set("_SoftAmount", Vector4(profile->shine, profile->blur, 0, 0));
        }
    }
    values.Set("_MainTex", Ref<Texture>(from));
    Fill(to, "Finish", features, values);
}

Ref<Texture> Finisher::Soften(const Ref<RenderTexture>& from) {
    // A picture of 1920 x 1080 gives 480 x 270. The lower limit of 1 keeps tiny pictures from
    // getting a size of 0.
    const int width = std::max(from->Width() / kSmaller, 1), height = std::max(from->Height() / kSmaller, 1);
    if (!small_ || small_->Width() != width || small_->Height() != height) {
        small_ = MakeRef<RenderTexture>(width, height);
        smallToo_ = MakeRef<RenderTexture>(width, height);
    }
    ShaderValues values;
    const auto step = [&](const Ref<RenderTexture>& source, const Ref<RenderTexture>& target, Vector2 way) {
        values.Set("_MainTex", Ref<Texture>(source));
        // Turns a distance in pixels of the source into texture coordinates: 1 pixel in a width of
        // 480 is 1/480.
        values.Set("_Step", Vector4(way / Vector2(source->Width(), source->Height()), 0, 0));
        Fill(Framebuffer::Of(*target), "Blur", 0, values);
    };
    step(from, small_, {1, 1});
    // Each round blurs sideways into the second picture and then up and down back into the first,
    // because a picture can't be read while it is drawn into. The result therefore ends in small_.
    for (const float width : {1.f, 2.2f}) {
        step(small_, smallToo_, {width, 0});
        step(smallToo_, small_, {0, width});
    }
    return small_;
}

void Finisher::Fill(const Framebuffer& to, const char* shader, uint32_t features, const ShaderValues& values) {
    to.Bind();
    glViewport(0, 0, to.Width(), to.Height());
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    const ShaderValues* const sources[] = {&values};
    Program::Of(shader, features).Use(sources);
    // Nothing is uploaded to instances_, so it still holds the untransformed instance from its
    // constructor.
    DeviceMesh::WholeScreen().Draw(instances_, 0, 1);
}

}  // namespace engine
