#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

namespace engine {

// Shows a sprite in the world, in the plane of its object's x and y axes or turned to the camera. 100 units of its
// natural size are one unit in the world.
class SpriteRenderer : public Renderer {
public:
    Ref<Sprite> sprite;
    Color color;
    bool isMirrored = false;  // whether left and right are swapped
    bool facesCamera = false;

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;

private:
    BOUND(SpriteRenderer)
    Vector2 Size() const;
};

}  // namespace engine
