#pragma once
#include "engine/Layers.h"
#include "engine/render/DrawList.h"
#include "engine/render/gl/DeviceMesh.h"

namespace engine {

// The distances from the sun to all things that cast shadows, as a texture. It covers a larger area than needed, so
// that it can be reused for a few frames while the camera moves a little. Each camera has its own map.
class ShadowMap : public DeviceCopy {
public:
    static ShadowMap& Of(const Camera& camera);
    ShadowMap();
    ~ShadowMap() override;

    // Updates the map for the next picture. `casters` are the bounds of the visible things that cast shadows.
    void Update(std::span<const Mesh::Box> casters, uint32_t layers, Vector3 toSun, int pixels);
    // Sets the values that shaders need to read the map while this view is drawn.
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
    Quaternion rotation_{1, 0, 0, 0};  // rotation of the sun's view
    Mesh::Box covered_;                // box that the map covers, in the space of the sun's view
    View view_;
    std::vector<MeshInstance> drawn_;
    int64_t drawnFrame_ = -1;
    std::vector<std::pair<const Mesh*, uint32_t>> drawnMeshes_;
};

}  // namespace engine
