/*
 * Draws a sprite as one textured quad in the world. Size gives its extent in world units, from
 * which Bounds derives a box for any rotation and Draw the corners around the pivot.
 */
#include "engine/render/SpriteRenderer.h"

#include "engine/render/DrawList.h"

namespace engine {

BIND(SpriteRenderer, sprite, color, isMirrored, facesCamera)

namespace {
constexpr float kPixelsPerUnit = 100;
}

Vector2 SpriteRenderer::Size() const { return sprite ? sprite->NaturalSize() / kPixelsPerUnit : Vector2(0); }

Mesh::Box SpriteRenderer::Bounds() const {
    // The full diagonal, not half of it, since the pivot may lie in a corner: a 3 by 4 sprite
    // reaches 5.
    const float reach = glm::length(Size());  // the bounds are large enough for every rotation
    return ToWorld(Owner(), {Vector3(-reach), Vector3(reach)});
}

void SpriteRenderer::Draw(DrawList& list, const View& view) {
    if (!sprite || !sprite->texture) return;
    const Vector3 middle = Owner().Position();
    const Vector3 scale = Owner().WorldScale();
    // The matrix columns already contain the object's scale; the camera's axes don't, so it is
    // multiplied in.
    const Vector3 right = facesCamera ? view.right * scale.x : Vector3(Owner().ToWorld()[0]);
    const Vector3 up = facesCamera ? view.up * scale.y : Vector3(Owner().ToWorld()[1]);
    const Rect uv = sprite->Coordinates();
    const Vector2 size = Size(), low = -sprite->pivot * size, high = low + size;
    // Mirroring swaps the texture coordinates and leaves the corners in place, so their order
    // around the quad stays the same.
    const float left = isMirrored ? uv.Right() : uv.x, end = isMirrored ? uv.x : uv.Right();
    const auto corner = [&](float x, float y, float u, float v) {
        return UIVertex{middle - view.position + right * x + up * y, color, {u, v}};
    };
    list.AddShape(*this, sprite->texture, GetMaterial(), middle)
        .AddQuad(corner(low.x, low.y, left, uv.y), corner(low.x, high.y, left, uv.Top()),
                 corner(high.x, high.y, end, uv.Top()), corner(high.x, low.y, end, uv.y));
}

}  // namespace engine
