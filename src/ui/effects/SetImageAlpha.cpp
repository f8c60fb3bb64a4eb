#include "ui/effects/SetImageAlpha.h"

#include "engine/canvas/RawImage.h"
#include "engine/render/Shader.h"

BIND(PostEffectsBase)
BIND(SetImageAlpha, leftX, rightX, topY, bottomY, alphaSmooth, image, alphaShader)

Ref<Material> PostEffectsBase::CheckShaderAndCreateMaterial(const std::string& shader, const Ref<Material>& material) {
    const auto found = Shader::Find(shader);
    if (!found || !found->IsSupported()) return nullptr;
    return material && material->shader == shader ? material : MakeRef<Material>(shader);
}

void SetImageAlpha::OnFrame() {
    _materal = CheckShaderAndCreateMaterial(alphaShader, _materal);
    if (!_materal) return;
    const Rect uv = image->UVRect();
    _materal->values.Set("_AlphaLX", uv.x + 2 * leftX);
    _materal->values.Set("_AlphaRX", uv.x + 1 - 2 * rightX);
    _materal->values.Set("_AlphaTY", uv.y + 1 - 2 * bottomY);
    _materal->values.Set("_AlphaBY", uv.y + 2 * topY);
    _materal->values.Set("_AlphaPower", alphaSmooth);
    image->SetMaterial(_materal);
}
