/*
 * Converts points and rays between the world, a camera's view, its viewport and pixels, and keeps
 * a list of the enabled cameras. A view looks along +z. ToView and Projection carry a point
 * forward; ViewportToWorld goes back by undoing the scale in Projection by hand, so the two must
 * be changed together. The screen versions add the shift and size of PixelArea, and the drawing
 * itself is left to SceneDrawing.
 */
#include "engine/render/Camera.h"

#include <glm/geometric.hpp>

#include "engine/device/Screen.h"
#include "engine/render/SceneDrawing.h"

namespace engine {

BIND(Camera, fieldOfView, isOrthographic, orthographicSize, nearest, farthest, cullingMask, depth, clear, background,
     target, drawsDepthTexture)

namespace {
std::vector<Camera*> active;
}

// The span points into `active`, so it must not be kept after a camera is enabled or disabled.
std::span<Camera* const> Camera::All() { return active; }

Handle<Camera> Camera::Main() {
    for (Camera* camera : active)
        if (camera->Owner().Tag() == "MainCamera") return camera;
    return nullptr;
}

void Camera::OnEnable() {
    Engine::Get<SceneDrawing>();  // creates the module that draws, if it doesn't exist yet
    active.push_back(this);
}

void Camera::OnDisable() { std::erase(active, this); }

Vector2 Camera::PixelSize() const {
    const engine::Rect area = PixelArea();
    return {area.width, area.height};
}

engine::Rect Camera::PixelArea() const {
    const Vector2 whole = target ? Vector2(target->Width(), target->Height()) : Screen::Size();
    return {viewport.x * whole.x, viewport.y * whole.y, viewport.width * whole.x, viewport.height * whole.y};
}

Matrix Camera::ToView() const {
    // Uses only the position and rotation. With the inverse of the object's matrix, a scaled parent would stretch the
    // view.
    const SceneObject& object = Owner();
    const Quaternion back = glm::conjugate(object.Rotation());
    Matrix view = glm::mat4_cast(back);
    // The shift is turned as well, because the rotation applies first: for an unrotated camera at
    // (0, 0, -10), the world's origin gets z = 10.
    view[3] = Vector4(back * -object.Position(), 1);
    return view;
}

Matrix Camera::Projection() const {
    const Vector2 size = PixelSize();
    const float aspect = size.y > 0 ? size.x / size.y : 1, depthRange = farthest - nearest;
    Matrix projection(0);
    if (isOrthographic) {
        projection[0][0] = 1 / (orthographicSize * aspect);
        projection[1][1] = 1 / orthographicSize;
        projection[2][2] = 2 / depthRange;
        projection[3] = Vector4(0, 0, -(farthest + nearest) / depthRange, 1);
        return projection;
    }
    const float scale = 1 / std::tan(fieldOfView * kDegrees / 2);
    projection[0][0] = scale / aspect;
    projection[1][1] = scale;
    // The 1 copies the view's z into w, so that dividing by w shrinks what is far away. With
    // nearest = 1 and farthest = 3, z = 1 gives -1 / 1 = -1 and z = 3 gives 3 / 3 = 1.
    projection[2] = Vector4(0, 0, (farthest + nearest) / depthRange, 1);
    projection[3][2] = -2 * farthest * nearest / depthRange;
    return projection;
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    const Vector4 seen = ToView() * Vector4(point, 1);
    const Vector4 projected = Projection() * seen;
    // In perspective, w is 0 in the camera's own plane. Behind it, w is negative and x and y come
    // out mirrored, so a caller must look at the returned z too.
    const float divisor = std::abs(projected.w) < 1e-6f ? 1e-6f : projected.w;
    return {projected.x / divisor * 0.5f + 0.5f, projected.y / divisor * 0.5f + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    const Matrix projection = Projection();
    // In perspective, the visible width grows with depth: with projection[0][0] = 1, viewport x =
    // 1 at depth 10 lies 10 to the right.
    const float reach = isOrthographic ? 1 : point.z;
    const Vector3 seen((point.x * 2 - 1) / projection[0][0] * reach, (point.y * 2 - 1) / projection[1][1] * reach,
                       point.z);
    const SceneObject& object = Owner();
    return object.Position() + object.Rotation() * seen;
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    const engine::Rect area = PixelArea();
    const Vector3 part = WorldToViewport(point);
    return {area.x + part.x * area.width, area.y + part.y * area.height, part.z};
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
    const engine::Rect area = PixelArea();
    return ViewportToWorld({(point.x - area.x) / area.width, (point.y - area.y) / area.height, point.z});
}

Ray Camera::ViewportRay(Vector2 point) const {
    const Vector3 start = ViewportToWorld({point, nearest});
    if (isOrthographic) return {start, Owner().Forward()};
    // The direction comes from a second point, one unit deeper at the same place of the viewport.
    return {start, glm::normalize(ViewportToWorld({point, nearest + 1}) - start)};
}

Ray Camera::ScreenRay(Vector2 point) const {
    const engine::Rect area = PixelArea();
    return ViewportRay({(point.x - area.x) / area.width, (point.y - area.y) / area.height});
}

void Camera::Render() {
    Engine::Get<SceneDrawing>().Render(*this);
    // Has the screen drawn again, because it may show the texture into which this camera draws.
    Engine::Get<SceneDrawing>().DrawAgain();
}

}  // namespace engine
