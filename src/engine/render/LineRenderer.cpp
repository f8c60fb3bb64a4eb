/*
 * Turns the line's points into a ribbon in world space, anew for each drawing and each query of
 * the bounds. `Points` needs two passes, because widths and colours depend on the total length,
 * which is known only after the first.
 */
#include "engine/render/LineRenderer.h"

#include <glm/geometric.hpp>

#include "engine/Curve.h"
#include "engine/render/DrawList.h"

namespace engine {

BIND(LineRenderer, points, isLocal, startWidth, endWidth, startColor, endColor, texture, textureLength)

std::vector<RibbonPoint> LineRenderer::Points() const {
    std::vector<RibbonPoint> result;
    float length = 0;
    for (const Vector3& point : points) {
        const Vector3 position = isLocal ? Owner().PointToWorld(point) : point;
        if (!result.empty()) length += glm::distance(position, result.back().position);
        result.push_back({position, 0, Color(), length});
    }
    for (RibbonPoint& point : result) {
        // If all points coincide, the length is 0 and the whole line gets the start's width and
        // colour.
        const float part = length > 0 ? point.along / length : 0;
        point.width = Lerp(startWidth, endWidth, part);
        point.color = ColorGradient{{0, startColor}, {1, endColor}}.At(part);
        // With a `textureLength` of 2, a point 5 along the line gets 2.5; with 0 it gets its share
        // from 0 to 1.
        point.along = textureLength > 0 ? point.along / textureLength : part;
    }
    return result;
}

Mesh::Box LineRenderer::Bounds() const { return BoundsOf(Points()); }

void LineRenderer::Draw(DrawList& list, const View& view) {
    const std::vector<RibbonPoint> line = Points();
    if (line.size() < 2) return;
    const Vector3 middle = (line.front().position + line.back().position) * 0.5f;
    AddRibbon(list.AddShape(*this, texture, GetMaterial(), middle), line, view);
}

}  // namespace engine
