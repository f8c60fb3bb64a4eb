#include "ui/effects/ImageMoveUV.h"

BIND(ImageMoveUV, moveImage, Move)

void ImageMoveUV::Move() {
    const Ref<Material> material = moveImage->GetMaterial();
    Tweener::Count(0, 1, 2, this, [material, from = material->TextureOffset()](double part) {
        material->SetTextureOffset(glm::mix(from, Vector2(20, 0), static_cast<float>(part)));
    });
}
