/*
 * Draws a texture, or the part that `uvRect_` selects, as one quad across the rectangle.
 */
#include "engine/canvas/RawImage.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(RawImage, texture_, uvRect_)

void RawImage::SetTexture(Ref<Texture> texture) {
    if (texture_ == texture) return;
    texture_ = std::move(texture);
    MeshChanged();
}

void RawImage::SetUVRect(const Rect& rect) {
    if (uvRect_ == rect) return;
    uvRect_ = rect;
    MeshChanged();
}

void RawImage::SetNaturalSize() {
    // A texture of 200 by 100 with half its width shown gives 100 by 100; without a texture, the
    // size stays.
    if (texture_)
        GetRect().SetSize(Vector2(texture_->Width(), texture_->Height()) * Vector2(uvRect_.width, uvRect_.height));
}

void RawImage::BuildMesh(UIMesh& mesh) { mesh.AddQuad(GetRect().LocalRect(), uvRect_, color_); }

}  // namespace engine
