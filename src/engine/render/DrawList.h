#pragma once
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
    Matrix toClip{1};  // matrix to clip space, from positions in the world relative to `position`
    Vector2 pixelSize{1};
    uint32_t layers = 0;
    bool isSoft = false;  // whether smoke and fire fade near solid things; see `Camera::drawsDepthTexture`
    bool operator==(const View&) const = default;

    static View Of(const Camera& camera);
    bool Sees(const Mesh::Box& box) const;
    bool Shows(const Renderer& renderer) const;  // returns whether the renderer is in view and its layer is drawn
    float Distance(Vector3 point) const;         // distance of the point from the camera along the viewing direction
};

// The meshes and triangles that are drawn for one view, that of a camera or of the sun, in one frame.
class DrawList {
public:
    explicit DrawList(const View& view) : view_(view) {}

    void AddMesh(const Renderer& renderer, const Ref<Mesh>& mesh, const Ref<Material>& material, Color tint);
    // Returns an empty mesh for triangles that exist only in this frame. Their positions must be relative to
    // `View::position`. Transparent meshes are sorted by the distance of `middle`. Fill the mesh before the next call,
    // which may move it in memory.
    UIMesh& AddShape(const Renderer& renderer, const Ref<Texture>& texture, const Ref<Material>& material,
                     Vector3 middle);

    // Return the materials that are used where none is set: `UsualSurface` for meshes, `UsualShape` for the triangles
    // of canvases, sprites and particles.
    static const Material& UsualSurface();
    static const Material& UsualShape();

    struct MeshItem {
        const Mesh* mesh;
        const Material* material;
        const ShaderValues* overrides;  // the renderer's own shader values; null if it has none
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
