#pragma once
#include "engine/Layers.h"
#include "engine/render/DrawList.h"
#include "engine/render/gl/DeviceMesh.h"

namespace engine {

// How far the sun sees, as a texture. It covers more than the camera shows, so that it stays as it is while
// the camera moves a little and nothing else does. Each camera has its own.
class ShadowMap : public DeviceCopy {
public:
    static ShadowMap& Of(const Camera& camera);
    ShadowMap();
    ~ShadowMap() override;

    // Brings it up to date for a picture in which these boxes throw shadows.
    void Update(std::span<const Mesh::Box> casters, uint32_t layers, Vector3 toSun, int pixels);
    // What shaders need to read it in a picture that is drawn for this view.
    void Describe(ShaderValues& values, const View& view) const;

private:
    void Make(int pixels);
    void LookAt(const Mesh::Box& area);
    void Draw();

    int pixels_ = 0;
    Ref<Texture> distances_;
    unsigned framebuffer_ = 0;
    InstanceBuffer instances_;

    Vector3 toSun_{0};
    Quaternion rotation_{1, 0, 0, 0};  // of the sun's view
    Mesh::Box covered_;                // in the sun's view, which looks along z
    View view_;
    std::vector<MeshInstance> drawn_;
    int64_t drawnFrame_ = -1;
    std::vector<std::pair<const Mesh*, uint32_t>> drawnMeshes_;
};

}  // namespace engine
