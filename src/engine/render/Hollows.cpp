/*
 * Multiplies the colours of a mesh's points by the share of light that nearby solids leave them.
 * From each point it steps outward along the normal, once per entry of `kReaches`, and measures
 * how close the other solids are there.
 */
#include "engine/render/Hollows.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/render/SolidForm.h"

namespace engine {

namespace {

// Distance from a surface within which other solids darken it, and the largest share of light that they take away.
struct Reach {
    float distance, darkness;
};
constexpr Reach kReaches[] = {{0.25f, 0.34f}, {0.8f, 0.34f}};

// Returns whether a solid takes light from others.
bool IsObstacle(const Solid& solid) {
    return solid.shape != "Ring" && solid.shape != "Plane" && solid.shape != "Land" && solid.shape != "Peaks" &&
           solid.shape != "Ramp" && solid.color.a == 1 && !solid.carves;
}

}  // namespace

void DarkenHollows(Mesh& mesh, std::span<const Solid> solids, std::span<const size_t> ends, size_t melted) {
    std::vector<std::pair<size_t, SolidForm>> obstacles;
    for (size_t i = 0; i < solids.size(); ++i)
        if (IsObstacle(solids[i])) obstacles.emplace_back(i, SolidForm(solids[i]));

    // `point` runs on from solid to solid, so `ends` must not decrease. A solid without points
    // repeats the end before it.
    size_t point = 0;
    for (size_t own = 0; own < solids.size(); ++own)
        for (; point < ends[own]; ++point) {
            // Glowing points keep their full colour.
            if (mesh.glow[point] > 0) continue;
            float light = 1;
            for (const Reach& reach : kReaches) {
                float free = reach.distance;
                const Vector3 outside = mesh.positions[point] + mesh.normals[point] * reach.distance;
                for (const auto& [solid, obstacle] : obstacles)
                    if (solid != own && (solid >= melted || own >= melted))
                        free = std::min(free, obstacle.Distance(outside));
                // At a reach of 0.8 with an obstacle 0.2 away, the loss is (1 - 0.25) * 0.34 =
                // 0.255. Negative distances count as 0.
                light -= (1 - std::max(free, 0.f) / reach.distance) * reach.darkness;
            }
            Color& color = mesh.colors[point];
            color = color * Color{light, light, light, 1};
        }
}

}  // namespace engine
