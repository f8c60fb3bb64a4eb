#pragma once

namespace engine {
class RawImage;
}  // namespace engine

// Base of effects that are drawn with a shader of their own.
class PostEffectsBase : public Component {
public:
    // Returns `material` if it uses this shader, otherwise a new material that does. Returns nothing if the device
    // doesn't support the shader.
    static Ref<Material> CheckShaderAndCreateMaterial(const std::string& shader, const Ref<Material>& material);

private:
    BOUND(PostEffectsBase)
};

// Lets a texture fade out towards its edges.
class SetImageAlpha : public PostEffectsBase {
public:
    void OnFrame() override;

private:
    BOUND(SetImageAlpha)
    float leftX = 0, rightX = 0, topY = 0, bottomY = 0, alphaSmooth = 0.1f;
    Handle<RawImage> image;
    std::string alphaShader = "UI/EdgeFade";
    Ref<Material> _materal;
};
