/*
 * Derives normals and a bounding box from a mesh's points, and builds the simple shapes by passing
 * one solid to `BuildMesh`. The box is cached by version: once `Apply` has raised the version, the
 * next `Bounds` call goes through the points again. `ComputeNormals` doesn't call `Apply` itself,
 * so its caller must.
 */
#include "engine/render/Mesh.h"

#include <glm/geometric.hpp>

#include "engine/render/Solid.h"

namespace engine {

void Mesh::Box::Grow(Vector3 point) {
    min = glm::min(min, point);
    max = glm::max(max, point);
}

void Mesh::Clear() {
    positions.clear();
    normals.clear();
    uv.clear();
    uv1.clear();
    colors.clear();
    glow.clear();
    patterns.clear();
    cloth.clear();
    indices.clear();
    Apply();
}

void Mesh::ComputeNormals() {
    normals.assign(positions.size(), Vector3(0));
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        // Not normalised: its length grows with the triangle's area, so that large triangles count more in the normals
        // of their points.
        const Vector3 normal = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
        for (const uint32_t corner : {a, b, c}) normals[corner] += normal;
    }
    for (Vector3& normal : normals) {
        const float length = glm::length(normal);
        // A sum of zero, as for a point without triangles, can't be normalised, so it becomes
        // straight up.
        normal = length > 0 ? normal / length : Vector3(0, 1, 0);
    }
}

const Mesh::Box& Mesh::Bounds() const {
    if (boundsVersion_ != version_) {
        boundsVersion_ = version_;
        // Starts at a real point because the default box contains the origin: points from x = 3 to
        // 5 would give 0 to 5.
        bounds_ = positions.empty() ? Box() : Box{positions[0], positions[0]};
        for (const Vector3& position : positions) bounds_.Grow(position);
    }
    return bounds_;
}

namespace {

Ref<Mesh> OneSolid(const char* shape, int sides = 0, float taper = 1) {
    Solid solid;
    solid.shape = shape;
    solid.color = Color();
    solid.sides = sides;
    solid.taper = taper;
    return BuildMesh({&solid, 1});
}

}  // namespace

Ref<Mesh> Mesh::Cube() {
    static const Ref<Mesh> cube = OneSolid("Cube");
    return cube;
}

Ref<Mesh> Mesh::Plane() {
    static const Ref<Mesh> plane = OneSolid("Plane");
    return plane;
}

Ref<Mesh> Mesh::Sphere(int segments) { return OneSolid("Sphere", segments); }
// The taper is relative to the foot's radius of 0.5, so a `topRadius` of 0.25 becomes 0.5.
Ref<Mesh> Mesh::Cylinder(int sides, float topRadius) { return OneSolid("Cylinder", sides, topRadius * 2); }

}  // namespace engine
