#pragma once
#include <cstdint>
#include <vector>

#include "engine/Math.h"
#include "engine/content/Asset.h"
#include "engine/render/DeviceCopy.h"
#include "engine/render/Pattern.h"

namespace engine {

// A shape made of triangles, whose corners run clockwise when they are seen from the front. Empty lists
// stand for their natural value. Say Apply after a change.
class Mesh : public Asset {
public:
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> uv, uv1;
    std::vector<Color> colors;
    std::vector<float> glow;        // 0: shows the light that falls on it; 1: only its own
    std::vector<Pattern> patterns;  // what covers it; `uv` is then its place in the pattern
    std::vector<uint32_t> indices;

    void Clear();
    void Apply() { ++version_; }  // the renderer uploads it once before the next drawing
    void ComputeNormals();
    Ref<Mesh> Copy() const { return MakeRef<Mesh>(*this); }
    struct Box {
        Vector3 min{0}, max{0};
        Vector3 Center() const { return (min + max) * 0.5f; }
        void Grow(Vector3 point);
    };
    const Box& Bounds() const;  // as of the last Apply
    uint32_t Version() const { return version_; }

    // Simple solids around the origin, one unit in size, that stand on y = 0 where they have a bottom.
    // Every call gives the same one, so that many can be drawn together: copy it before a change.
    static Ref<Mesh> Cube();
    static Ref<Mesh> Sphere(int segments = 16);
    static Ref<Mesh> Cylinder(int sides = 16, float topRadius = 0.5f);  // 0: a cone
    static Ref<Mesh> Plane();

private:
    friend class DeviceMesh;

    uint32_t version_ = 1;
    mutable uint32_t boundsVersion_ = 0;
    mutable Box bounds_;
    DeviceCopySlot onDevice_;
};

}  // namespace engine
