#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Ribbon.h"

namespace engine {

// A line through several points, such as a beam or a path on the ground.
class LineRenderer : public Renderer {
public:
    std::vector<Vector3> points;
    bool isLocal = false;  // if true, the points are relative to the object; otherwise to the world
    float startWidth = 0.2f, endWidth = 0.2f;
    Color startColor, endColor;
    Ref<Texture> texture;
    float textureLength = 0;  // length of one copy of the texture; 0 stretches it over the whole line

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;

private:
    BOUND(LineRenderer)
    std::vector<RibbonPoint> Points() const;
};

}  // namespace engine
