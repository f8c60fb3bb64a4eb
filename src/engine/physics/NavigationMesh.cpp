/*
 * Gathers the ground for agents from the outline and from colliders on the chosen layers, and
 * gives it to the navigation module as new tiles. Boxes add triangles to walk on; upright bodies
 * also add blocks that close the space inside them. Bake replaces the whole ground, and destroying
 * the component takes it away.
 */
#include "engine/physics/NavigationMesh.h"

#include <sstream>

#include "engine/Layers.h"
#include "engine/Polygon.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Navigation.h"
#include "engine/physics/NavigationTiles.h"

namespace engine {

BIND(NavigationMesh, layers, outline, agentRadius, agentHeight, step, slope, detail)

namespace {

// Returns the corners of a body's box in the world: first the upper four, then the lower four, each in order around the
// box.
std::array<Vector3, 8> CornersOf(const Collider& collider) {
    const Matrix& world = collider.Owner().ToWorld();
    const Vector3 scale(glm::length(Vector3(world[0])), glm::length(Vector3(world[1])), glm::length(Vector3(world[2])));
    const Collider::Shape shape = collider.ShapeAt(scale);
    // The matrix scales again, so the scale is divided out: a box of size 1 at scale 2 has a
    // scaled half size of 1, here 0.5. The limit avoids a division by 0.
    const Vector3 half = (shape.halfSize + shape.radius) / glm::max(scale, Vector3(1e-6f));
    std::array<Vector3, 8> corners;
    for (int i = 0; i < 8; ++i) {
        const Vector3 side(i % 4 == 0 || i % 4 == 3 ? -1 : 1, i < 4 ? 1 : -1, i % 4 < 2 ? -1 : 1);
        corners[i] = Vector3(world * Vector4(collider.center + side * half, 1));
    }
    return corners;
}

void AddBody(const Collider& collider, NavigationGround& ground) {
    // Blocks of boxes end this much below the top, which would otherwise be closed to agents.
    constexpr float kTopIsFree = 0.1f;
    const std::array<Vector3, 8> corners = CornersOf(collider);
    const Vector3 middle = (corners[0] + corners[6]) / 2.f;
    const auto addTriangle = [&](Vector3 a, Vector3 b, Vector3 c) {
        // Turns the triangle so that it faces away from the middle. Recast takes only triangles
        // that face up as walkable.
        if (glm::dot(glm::cross(b - a, c - a), a - middle) < 0) std::swap(b, c);
        ground.triangles.insert(ground.triangles.end(), {a, b, c});
    };
    const bool isRound = collider.ShapeAt(Vector3(1)).radius > 0;
    // Round bodies get no triangles, so agents don't walk on top of them.
    if (!isRound) {
        static constexpr int faces[6][4] = {{0, 1, 2, 3}, {4, 5, 6, 7}, {0, 1, 5, 4},
                                            {1, 2, 6, 5}, {2, 3, 7, 6}, {3, 0, 4, 7}};
        for (const auto& face : faces) {
            addTriangle(corners[face[0]], corners[face[1]], corners[face[2]]);
            addTriangle(corners[face[0]], corners[face[2]], corners[face[3]]);
        }
    }
    // A block has the same outline at each height, which fits a body only if its upper corners are
    // straight above the lower ones.
    const bool isUpright = std::abs(corners[0].x - corners[4].x) + std::abs(corners[0].z - corners[4].z) < 0.01f;
    if (isUpright) {
        const std::vector<Vector3> outline(corners.begin(), corners.begin() + 4);
        ground.blocks.push_back({outline, corners[4].y, corners[0].y - (isRound ? 0 : kTopIsFree)});
    }
}

}  // namespace

void NavigationMesh::Bake() {
    NavigationGround ground;
    ground.agentRadius = agentRadius;
    ground.agentHeight = agentHeight;
    ground.step = step;
    ground.slope = slope;
    ground.detail = detail;

    // The outline must come before the bodies, because the turning below swaps corners in all
    // triangles collected so far.
    for (const uint32_t corner : Triangulate(outline))
        ground.triangles.push_back(Owner().PointToWorld({outline[corner].x, 0, outline[corner].y}));
    // If the outline is counter-clockwise in x and z, its triangles face down, so they are turned over.
    if (SignedArea(outline) > 0)
        for (size_t i = 0; i + 2 < ground.triangles.size(); i += 3)
            std::swap(ground.triangles[i], ground.triangles[i + 1]);

    uint32_t mask = 0;
    std::istringstream names(layers);
    for (std::string name; names >> name;) mask |= Layers::Mask(name);
    for (const auto& collider : SceneObject::FindComponents<Collider>())
        if (collider->IsActive() && !collider->isTrigger && (mask >> collider->Owner().Layer() & 1))
            AddBody(*collider, ground);

    // NavigationTiles throws if it gets no triangles, so an empty ground is passed on as null.
    Navigation::Current().SetGround(ground.triangles.empty() ? nullptr : std::make_unique<NavigationTiles>(ground));
}

void NavigationMesh::OnDestroy() { Navigation::Current().SetGround(nullptr); }

}  // namespace engine
