#pragma once

// The flat shapes that figures are drawn with.
namespace engine {

using Outline = std::vector<Vector2>;  // corners of a closed shape

Outline EllipseOutline(Vector2 center, Vector2 size);
Outline BoxOutline(Vector2 center, Vector2 size, float roundness);
// Returns a closed soft curve through the points.
Outline CurveOutline(std::span<const Vector2> points);
// Returns the outline of a brush stroke that follows a soft curve. Its width changes from `startWidth` to `endWidth`.
Outline StrokeOutline(std::span<const Vector2> points, float startWidth, float endWidth);

// How a shape is filled and framed.
struct Paint {
    Color top, bottom;
    float line = 0;  // width of the line around the shape; 0 means none
    Color lineColor;
};

// Triangles with colours and soft edges. Shapes with a line around them look round, because their edges can be shaded.
class FigureMesh {
public:
    struct Vertex {
        Vector2 position{0};
        Color color;
        // At an edge that light and shade fall on: direction away from the shape. 0 everywhere else.
        Vector2 facing{0};
    };
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;

    void Add(Outline outline, const Paint& paint);
};

}  // namespace engine
