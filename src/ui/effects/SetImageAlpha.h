#pragma once

namespace engine {
class Material;
class RawImage;
}  // namespace engine

// An effect that is drawn by a shader of its own.
class PostEffectsBase : public Component {
public:
    // Returns the material if it uses that shader, otherwise a new one. Returns nothing if the device doesn't have the
    // shader.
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
