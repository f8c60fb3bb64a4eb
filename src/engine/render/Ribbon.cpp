#include "engine/render/Ribbon.h"

#include <glm/geometric.hpp>

#include "engine/render/DrawList.h"

namespace engine {

void AddRibbon(UIMesh& mesh, std::span<const RibbonPoint> points, const View& view) {
    if (points.size() < 2) return;
    const auto start = static_cast<uint32_t>(mesh.vertices.size());
    Vector3 side(0);
    for (size_t i = 0; i < points.size(); ++i) {
        const Vector3 before = points[i > 0 ? i - 1 : 0].position,
                      after = points[std::min(i + 1, points.size() - 1)].position;
        const Vector3 across = glm::cross(after - before, points[i].position - view.position);
        // Where the band points straight at the camera, `across` has no direction, and the previous `side` is kept.
        if (glm::dot(across, across) > 1e-10f) side = glm::normalize(across);
        const Vector3 middle = points[i].position - view.position, half = side * (points[i].width * 0.5f);
        mesh.vertices.push_back({middle - half, points[i].color, {points[i].along, 0}});
        mesh.vertices.push_back({middle + half, points[i].color, {points[i].along, 1}});
    }
    for (uint32_t i = 0; i + 1 < points.size(); ++i) {
        const uint32_t corner = start + i * 2;
        mesh.AddTriangle(corner, corner + 1, corner + 3);
        mesh.AddTriangle(corner, corner + 3, corner + 2);
    }
}

Mesh::Box BoundsOf(std::span<const RibbonPoint> points) {
    if (points.empty()) return {};
    Mesh::Box box{points[0].position, points[0].position};
    for (const RibbonPoint& point : points) {
        box.Grow(point.position - Vector3(point.width));
        box.Grow(point.position + Vector3(point.width));
    }
    return box;
}

}  // namespace engine
