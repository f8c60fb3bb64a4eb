/*
 * Builds one mesh for all lines of a tree. Each line becomes a path of points, with two quarter
 * circles if its ends differ in height, and each path becomes a strip of triangles. SetLines
 * stores the lines and reports the change; BuildMesh then reads them.
 */
#include "city/tech/TreeLines.h"

#include <glm/geometric.hpp>

BIND(TreeLines, width, bend, litColor)

namespace {

constexpr int kSteps = 6;  // of a bend

// A quarter of a circle, which ends at `to`.
void AddBend(std::vector<Vector2>& path, Vector2 from, Vector2 corner, Vector2 to) {
    // Step 0 gives exactly `from` and the last step exactly `to`, so the bend joins the straight
    // parts without a gap.
    for (int step = 0; step <= kSteps; ++step) {
        const float angle = static_cast<float>(step) / kSteps * 90 * kDegrees;
        path.push_back(corner + (from - corner) * (1 - std::sin(angle)) + (to - corner) * (1 - std::cos(angle)));
    }
}

std::vector<Vector2> PathOf(const TreeLines::Line& line, float bend) {
    std::vector<Vector2> path{line.from};
    const float height = line.to.y - line.from.y;
    if (std::abs(height) > 1) {
        // Two bends share the height, so each gets at most half. With `bend` 24, a height of 100
        // keeps radius 24, but a height of 30 gets 15.
        const float middle = line.to.x - 2 * bend, radius = std::min(bend, std::abs(height) / 2);
        const float way = height > 0 ? radius : -radius;
        const Vector2 first(middle, line.from.y), second(middle, line.to.y);
        AddBend(path, first - Vector2(radius, 0), first, first + Vector2(0, way));
        AddBend(path, second - Vector2(0, way), second, second + Vector2(radius, 0));
    }
    path.push_back(line.to);
    return path;
}

void AddPath(UIMesh& mesh, const std::vector<Vector2>& path, float width, Color color) {
    for (size_t i = 0; i < path.size(); ++i) {
        // The direction runs from the previous point to the next one, which also works where two
        // bends meet in the same point. The ends use their single neighbour.
        const Vector2 way = glm::normalize(path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0]);
        const Vector2 side = Vector2(-way.y, way.x) * (width / 2);
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        mesh.vertices.push_back({{path[i] + side, 0}, color, Vector2(0.5f)});
        mesh.vertices.push_back({{path[i] - side, 0}, color, Vector2(0.5f)});
        if (i == 0) continue;
        // `first - 2` and `first - 1` are the previous point's pair, so the first point has
        // nothing to join yet.
        mesh.AddTriangle(first - 2, first, first + 1);
        mesh.AddTriangle(first + 1, first - 1, first - 2);
    }
}

}  // namespace

void TreeLines::SetLines(std::vector<Line> lines) {
    lines_ = std::move(lines);
    std::ranges::stable_sort(lines_, {}, &Line::isLit);  // those that are lit lie over the others
    MeshChanged();
}

void TreeLines::BuildMesh(UIMesh& mesh) {
    for (const Line& line : lines_) AddPath(mesh, PathOf(line, bend), width, line.isLit ? litColor : color_);
}
