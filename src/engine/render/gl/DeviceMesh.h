#pragma once
#include "engine/render/Mesh.h"

namespace engine {

// Data of one of many equal meshes that are drawn together.
struct MeshInstance {
    std::array<Vector4, 3> place;
    Color tint;
    Vector4 lightmapPlace;
};

// A buffer on the graphics device with the instances for the next draw calls. Until the first Upload it holds one
// instance without any transformation.
class InstanceBuffer : public DeviceCopy {
public:
    InstanceBuffer();
    ~InstanceBuffer() override;
    InstanceBuffer(const InstanceBuffer&) = delete;
    void Upload(std::span<const MeshInstance> instances);

private:
    friend class DeviceMesh;
    unsigned id_ = 0;
};

// A mesh on the graphics device.
class DeviceMesh : public DeviceCopy {
public:
    // Returns the device's copy of a mesh; uploads it first if it has changed.
    static DeviceMesh& Of(const Mesh& mesh);
    static DeviceMesh& WholeScreen();  // one triangle that covers the whole screen; its points are in clip space
    ~DeviceMesh() override;

    // Draws the mesh once for each of `count` instances.
    void Draw(const InstanceBuffer& instances, size_t first, size_t count) const;
    size_t Triangles() const { return indexCount_ / 3; }

private:
    DeviceMesh();
    void Upload(const Mesh& mesh);

    unsigned layout_ = 0, vertices_ = 0, indices_ = 0;
    size_t indexCount_ = 0;
    uint32_t version_ = 0;
};

}  // namespace engine
