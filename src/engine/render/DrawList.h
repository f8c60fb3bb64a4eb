#pragma once
#include <array>
#include <vector>

#include "engine/canvas/UIMesh.h"
#include "engine/render/Renderer.h"

namespace engine {

class Camera;

// How a camera, or the sun for its shadows, looks at the scene in this frame.
//
// Everything is drawn relative to its position, because far from the world's origin numbers become too coarse
// to draw with.
struct View {
    Vector3 position{0}, right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};
    Matrix toClip{1};  // from the world relative to `position`
    Vector2 pixelSize{1};
    uint32_t layers = 0;
    bool operator==(const View&) const = default;

    static View Of(const Camera& camera);
    bool Sees(const Mesh::Box& box) const;
    bool Shows(const Renderer& renderer) const;  // it is in view, and so is its layer
    float Distance(Vector3 point) const;         // along the way it looks
};

// Everything that one camera draws in one frame.
class DrawList {
public:
    explicit DrawList(const View& view) : view_(view) {}

    void AddMesh(const Renderer& renderer, const Ref<Mesh>& mesh, const Ref<Material>& material, Color tint);
    // Triangles that are made for this frame alone, relative to the camera's position. They are sorted by
    // `middle` among other things that can be seen through. Fill the mesh before anything else is added.
    UIMesh& AddShape(const Renderer& renderer, const Ref<Texture>& texture, const Ref<Material>& material,
                     Vector3 middle);

    // What things wear that have no material.
    static const Material& UsualSurface();
    static const Material& UsualShape();

    struct MeshItem {
        const Mesh* mesh;
        const Material* material;
        const ShaderValues* overrides;  // nothing when it has none
        std::array<Vector4, 3> place;   // the rows of its matrix, relative to the camera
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
