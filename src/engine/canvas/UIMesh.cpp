/*
 * Appends quadrilaterals to a mesh, each as four vertices and two triangles that share the
 * diagonal from the first corner to the third.
 */
#include "engine/canvas/UIMesh.h"

namespace engine {

void UIMesh::AddQuad(const UIVertex& a, const UIVertex& b, const UIVertex& c, const UIVertex& d) {
    // Read before the insert: with 4 vertices present, the indices become 4, 5, 6, 6, 7, 4.
    const auto first = static_cast<uint32_t>(vertices.size());
    vertices.insert(vertices.end(), {a, b, c, d});
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void UIMesh::AddQuad(const Rect& place, const Rect& uv, Color color) {
    AddQuad({{place.x, place.y, 0}, color, {uv.x, uv.y}}, {{place.x, place.Top(), 0}, color, {uv.x, uv.Top()}},
            {{place.Right(), place.Top(), 0}, color, {uv.Right(), uv.Top()}},
            {{place.Right(), place.y, 0}, color, {uv.Right(), uv.y}});
}

}  // namespace engine
