#pragma once
#include "engine/render/DeviceCopy.h"
#include "engine/render/Pattern.h"

namespace engine {

// A shape of triangles. Seen from the front, their corners are in clockwise order. Empty lists mean default values.
// Call `Apply` after a change.
class Mesh : public Asset {
public:
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> uv, uv1;
    std::vector<Color> colors;
    std::vector<float> glow;        // for each point: 0 means lit by the scene, 1 lit only by itself
    std::vector<Pattern> patterns;  // pattern at each point; `uv` is then the position in the pattern
    // For each point of cloth: how far below the edge that the cloth is fastened at. 0 means that the point doesn't
    // move.
    std::vector<float> cloth;
    std::vector<uint32_t> indices;

    void Clear();
    void Apply() { ++version_; }  // has the mesh uploaded again before the next drawing
    void ComputeNormals();
    Ref<Mesh> Copy() const { return MakeRef<Mesh>(*this); }
    struct Box {
        Vector3 min{0}, max{0};
        Vector3 Center() const { return (min + max) * 0.5f; }
        void Grow(Vector3 point);
    };
    const Box& Bounds() const;  // smallest box around all points, as of the last `Apply`
    uint32_t Version() const { return version_; }

    // Return simple shapes, one unit in size. The middle of a sphere is at the origin; the other shapes stand on it.
    // Calls with equal arguments return the same mesh, so that many objects can be drawn together. Copy the mesh before
    // changing it.
    static Ref<Mesh> Cube();
    static Ref<Mesh> Sphere(int segments = 16);
    static Ref<Mesh> Cylinder(int sides = 16, float topRadius = 0.5f);  // a `topRadius` of 0 gives a cone
    static Ref<Mesh> Plane();

private:
    friend class DeviceMesh;

    uint32_t version_ = 1;
    mutable uint32_t boundsVersion_ = 0;
    mutable Box bounds_;
    DeviceCopySlot onDevice_;
};

}  // namespace engine
