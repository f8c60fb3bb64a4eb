/*
 * Collects what one view draws in a frame. `View::Of` captures the camera's state, `Shows` tests
 * renderers against it, and `AddMesh` and `AddShape` append items with the keys for sorting them.
 * The items hold plain pointers to meshes, materials and overrides, and the list refers to its
 * view, so all of these must outlive the list.
 */
#include "engine/render/DrawList.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/render/Camera.h"

namespace engine {

const Material& DrawList::UsualSurface() {
    static const Material material("Standard");
    return material;
}

const Material& DrawList::UsualShape() {
    static const Material material("UI");
    return material;
}

View View::Of(const Camera& camera) {
    const SceneObject& object = camera.Owner();
    View view;
    view.position = object.Position();
    view.right = object.Right();
    view.up = object.Up();
    view.forward = object.Forward();
    // Only the rotation is undone here, because positions are already relative to the camera. The
    // conjugate of a unit quaternion is its inverse.
    view.toClip = camera.Projection() * Matrix(glm::mat3_cast(glm::conjugate(object.Rotation())));
    view.pixelSize = camera.PixelSize();
    view.layers = camera.cullingMask;
    view.isSoft = camera.drawsDepthTexture;
    return view;
}

// Tests the box against the six planes of the view. A box that is outside, but not wholly beyond
// any single plane, still counts as seen.
bool View::Sees(const Mesh::Box& box) const {
    const Vector3 center = box.Center() - position, half = (box.max - box.min) * 0.5f;
    const Matrix rows = glm::transpose(toClip);
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.f, 1.f}) {
            // One of the planes that bound the view. The dot product with a point is positive if the point is on the
            // inner side.
            const Vector4 plane = rows[3] + rows[axis] * side;
            // This is how far the box extends from its center along the plane's normal: half sizes
            // (1, 2, 3) and the normal (0, 0.6, -0.8) give 1.2 + 2.4 = 3.6. The normal can have
            // any length, since only the sign of the sum matters.
            const float reach = glm::dot(glm::abs(Vector3(plane)), half);
            if (glm::dot(Vector3(plane), center) + plane.w + reach < 0) return false;
        }
    return true;
}

bool View::Shows(const Renderer& renderer) const {
    // The layer is tested first, so bounds that are costly to compute, such as those of a line,
    // aren't computed for layers that the view leaves out.
    return (layers >> renderer.Owner().Layer() & 1) && Sees(renderer.Bounds());
}

float View::Distance(Vector3 point) const { return glm::dot(point - position, forward); }

void DrawList::AddMesh(const Renderer& renderer, const Ref<Mesh>& mesh, const Ref<Material>& material, Color tint) {
    const SceneObject& object = renderer.Owner();
    Matrix place = object.ToWorld();
    // Column 3 holds the translation. The 0 leaves its last number unchanged.
    place[3] -= Vector4(view_.position, 0);
    // `size` takes the scale from the x axis alone, so it is only an estimate for unevenly scaled
    // objects. A negative determinant means that the scale mirrors the mesh, which reverses the
    // winding of its triangles.
    MeshItem item{.mesh = mesh.Get(),
                  .material = material ? material.Get() : &UsualSurface(),
                  .overrides = renderer.overrides.All().empty() ? nullptr : &renderer.overrides,
                  .tint = tint,
                  .lightmapPlace = renderer.lightmapPlace,
                  .lightmap = renderer.lightmap,
                  .layer = object.Layer(),
                  .order = renderer.sortingOrder,
                  .distance = view_.Distance(object.Position()),
                  .size = glm::length(Vector3(place[0])) * glm::length(mesh->Bounds().max - mesh->Bounds().min),
                  .isMirrored = glm::determinant(glm::mat3(place)) < 0};
    // glm indexes matrices by column first, so each row gathers one number from all four columns.
    for (int row = 0; row < 3; ++row) item.place[row] = {place[0][row], place[1][row], place[2][row], place[3][row]};
    meshes.push_back(item);
}

UIMesh& DrawList::AddShape(const Renderer& renderer, const Ref<Texture>& texture, const Ref<Material>& material,
                           Vector3 middle) {
    shapes.push_back({.texture = texture,
                      .material = material ? material.Get() : &UsualShape(),
                      .overrides = renderer.overrides.All().empty() ? nullptr : &renderer.overrides,
                      .mesh = {},
                      .layer = renderer.Owner().Layer(),
                      .order = renderer.sortingOrder,
                      .distance = view_.Distance(middle)});
    return shapes.back().mesh;
}

}  // namespace engine
