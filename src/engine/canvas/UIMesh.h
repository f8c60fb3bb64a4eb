#pragma once

namespace engine {

// A corner of a triangle.
struct UIVertex {
    Vector3 position{0};  // in the mesh of a graphic, relative to the graphic's pivot
    Color color;
    Vector2 uv{0};
};

// The triangles of a canvas element, a sprite, a line or particles.
class UIMesh {
public:
    std::vector<UIVertex> vertices;
    std::vector<uint32_t> indices;

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { indices.insert(indices.end(), {a, b, c}); }
    // Adds a quadrilateral; the corners must be in order around it.
    void AddQuad(const UIVertex& a, const UIVertex& b, const UIVertex& c, const UIVertex& d);
    void AddQuad(const Rect& place, const Rect& uv, Color color);
};

}  // namespace engine
