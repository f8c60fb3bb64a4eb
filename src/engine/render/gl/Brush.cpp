/*
 * Turns a material into the state of the graphics device: blending, depth, culling and a shader
 * program with its values. A brush serves one picture and refers to its target, which must outlive
 * it. Take sets the state completely, so nothing depends on the material before.
 */
#include "engine/render/gl/Brush.h"

#include <epoxy/gl.h>

#include "engine/render/gl/Program.h"

namespace engine {

namespace {

constexpr int kSeeThroughQueue = 3000;

Shader::Blend BlendOf(const Material& material, const Shader& shader) {
    if (shader.blend != Shader::Blend::ByQueue) return shader.blend;
    // A queue of 2999 still counts as solid, 3000 as see-through.
    return material.queue >= kSeeThroughQueue ? Shader::Blend::Mix : Shader::Blend::Solid;
}

void SetBlend(Shader::Blend blend) {
    if (blend == Shader::Blend::Solid) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    switch (blend) {
        case Shader::Blend::Add: glBlendFunc(GL_ONE, GL_ONE); break;
        case Shader::Blend::Multiply: glBlendFunc(GL_DST_COLOR, GL_ZERO); break;
        // Expects colours that are already multiplied by their opacity: white at half opacity
        // arrives as 0.5 and is added to half of what is there.
        default: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    }
}

}  // namespace

Brush::Brush(const Framebuffer& target) : target_(target) {
    const auto width = static_cast<float>(target.Width()), height = static_cast<float>(target.Height());
    values.Set("_ScreenSize", Vector4(width, height, 1 / width, 1 / height));
    // Starts again from 0 every hour, because a float would become too coarse for smooth movement
    // as the time grows.
    values.Set("_Time", Vector4(static_cast<float>(std::fmod(Clock::GameTime(), 3600)), 0, 0, 0));
}

bool Brush::IsSeeThrough(const Material& material) {
    return BlendOf(material, Program::ShaderOf(material.shader)) != Shader::Blend::Solid;
}

void Brush::Take(const Paint& paint) {
    const Shader& shader = Program::ShaderOf(paint.material.shader);
    const Shader::Blend blend = BlendOf(paint.material, shader);
    SetBlend(blend);
    // Only solid things write depth, so that a see-through one doesn't hide what is drawn behind
    // it later.
    glDepthMask(testsDepth && shader.writesDepth && blend == Shader::Blend::Solid);
    shader.isTwoSided ? glDisable(GL_CULL_FACE) : glEnable(GL_CULL_FACE);
    // Mirroring reverses the order of a triangle's corners, so the front is then the other way
    // round.
    glFrontFace(paint.isMirrored ? GL_CCW : GL_CW);
    testsDepth ? glEnable(GL_DEPTH_TEST) : glDisable(GL_DEPTH_TEST);

    const auto hasTexture = [](const ShaderValues* source) { return source && source->Get<Ref<Texture>>("_MainTex"); };
    ShaderValues own;
    uint32_t features = paint.features;
    if (paint.texture) own.Set("_MainTex", paint.texture);
    if (paint.texture || hasTexture(paint.overrides) || hasTexture(&paint.material.values)) features |= kTextured;

    Program& program = Program::Of(paint.material.shader, features);
    // Must come before Use, which receives the copied picture through `values`.
    if (program.Reads("_GrabTexture")) TakeBackdrop();
    const ShaderValues* const sources[] = {paint.overrides, &own,    &paint.material.values,
                                           paint.lights,    &values, &Material::Globals()};
    program.Use(sources);
}

void Brush::TakeBackdrop() {
    // A shader can't reliably read the picture it is drawing into, so it gets a copy of what has
    // been drawn so far.
    target_.CopyTo(Framebuffer::Of(*target_.Twin()));
    target_.Bind();
    values.Set("_GrabTexture", Ref<Texture>(target_.Twin()));
}

}  // namespace engine
