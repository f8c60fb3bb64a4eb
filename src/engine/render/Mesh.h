#pragma once
#include <cstdint>
#include <vector>

#include "engine/Math.h"
#include "engine/content/Asset.h"

namespace engine {

// A shape made of triangles. Empty lists stand for their natural value. Say Apply after a change.
class Mesh : public Asset {
public:
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> uv, uv1;
    std::vector<Color> colors;
    std::vector<uint32_t> indices;

    void Clear();
    void Apply() { ++version_; }  // the renderer uploads it once before the next drawing
    void ComputeNormals();
    struct Box {
        Vector3 min{0}, max{0};
    };
    Box Bounds() const;
    uint32_t Version() const { return version_; }

    // Simple solids around the origin, one unit in size, that stand on y = 0 where they have a bottom.
    static Ref<Mesh> Cube();
    static Ref<Mesh> Sphere(int segments = 16);
    static Ref<Mesh> Cylinder(int sides = 16, float topRadius = 0.5f);  // 0: a cone
    static Ref<Mesh> Plane();

private:
    uint32_t version_ = 1;
};

}  // namespace engine
