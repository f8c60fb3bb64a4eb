#pragma once
#include <array>
#include <vector>

#include "engine/canvas/UIMesh.h"
#include "engine/render/Renderer.h"

namespace engine {

class Camera;

// The view of a camera, or of the sun for its shadows, in this frame.
//
// Everything is drawn relative to `position`, because coordinates far from the world's origin aren't precise enough for
// drawing.
struct View {
    Vector3 position{0}, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    Matrix toClip{1};  // from the world, relative to `position`, to clip space
    Vector2 pixelSize{1};
    uint32_t layers = 0;
    bool operator==(const View&) const = default;

    static View Of(const Camera& camera);
    bool Sees(const Mesh::Box& box) const;
    bool Shows(const Renderer& renderer) const;  // returns whether the renderer is in view and its layer is drawn
    float Distance(Vector3 point) const;         // distance of the point from the camera along the viewing direction
};

// Everything that one camera draws in one frame.
class DrawList {
public:
    explicit DrawList(const View& view) : view_(view) {}

    void AddMesh(const Renderer& renderer, const Ref<Mesh>& mesh, const Ref<Material>& material, Color tint);
    // Adds triangles that exist only in this frame, relative to the camera's position. Among transparent things, they
    // are sorted by `middle`. Fill the returned mesh before the next call, which may move it in memory.
    UIMesh& AddShape(const Renderer& renderer, const Ref<Texture>& texture, const Ref<Material>& material,
                     Vector3 middle);

    // Return the materials for renderers without one: of their meshes, and of their triangles.
    static const Material& UsualSurface();
    static const Material& UsualShape();

    struct MeshItem {
        const Mesh* mesh;
        const Material* material;
        const ShaderValues* overrides;  // null if the renderer has none
        std::array<Vector4, 3> place;   // the rows of the mesh's matrix, relative to the camera
        Color tint;
        Vector4 lightmapPlace;
        int lightmap, layer, order;
        float distance, size;
        bool isMirrored;
    };
    struct ShapeItem {
        Ref<Texture> texture;
        const Material* material;
        const ShaderValues* overrides;
        UIMesh mesh;
        int layer, order;
        float distance;
    };
    std::vector<MeshItem> meshes;
    std::vector<ShapeItem> shapes;

private:
    const View& view_;
};

}  // namespace engine
