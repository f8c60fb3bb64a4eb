/*
 * Derives a rectangle's size and local position from its parent's rectangle, and converts points
 * between its own space, the world and the screen. The setters store anchors, pivot, position or
 * size delta and then call Place, which computes the results. If the size has changed,
 * ShapeChanged renews the graphics and places the children, so a change travels down the tree
 * until a rectangle keeps its size. Changes of components take another path: they mark layouts and
 * notify the canvases above.
 */
#include "engine/canvas/UIRect.h"

#include <glm/geometric.hpp>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/Mask.h"
#include "engine/render/Camera.h"

namespace engine {

BIND(UIRect, anchorMin_, anchorMax_, pivot_, anchoredPosition_, sizeDelta_)

void UIRect::SetAnchors(Vector2 min, Vector2 max) {
    anchorMin_ = min;
    anchorMax_ = max;
    Place();
}

void UIRect::SetPivot(Vector2 pivot) {
    if (pivot_ == pivot) return;
    pivot_ = pivot;
    Place();
    // The pivot shifts LocalRect even though the size stays the same, and Place calls ShapeChanged
    // only for a new size.
    ShapeChanged();
}

void UIRect::SetAnchoredPosition(Vector2 position) {
    anchoredPosition_ = position;
    Place();
}

void UIRect::SetSizeDelta(Vector2 delta) {
    sizeDelta_ = delta;
    Place();
}

void UIRect::SetOffsets(Vector2 min, Vector2 max) {
    sizeDelta_ = max - min;
    // With offsets 10 and 110 and a pivot of 0.5, the size delta is 100 and the position 10 + 50 =
    // 60.
    anchoredPosition_ = min + sizeDelta_ * pivot_;
    Place();
}

// The share that comes from the parent is `size_ - sizeDelta_` and stays as it is. For a size of
// 300 with a delta of -20, asking for 200 gives a delta of -120.
void UIRect::SetSize(Vector2 size) { SetSizeDelta(sizeDelta_ + size - size_); }

void UIRect::SetPlacement(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, Vector2 pivot) {
    anchorMin_ = anchorMin;
    anchorMax_ = anchorMax;
    pivot_ = pivot;
    sizeDelta_ = offsetMax - offsetMin;
    anchoredPosition_ = offsetMin + sizeDelta_ * pivot_;
    Place();
}

void UIRect::Stretch() {
    anchorMin_ = Vector2(0);
    anchorMax_ = Vector2(1);
    SetOffsets(Vector2(0), Vector2(0));
}

void UIRect::PlaceAtEdge(Axis axis, float distance, float size) {
    const int i = IndexOf(axis);
    const bool isVertical = axis == Axis::Vertical;
    anchorMin_[i] = anchorMax_[i] = isVertical ? 1.0f : 0.0f;
    sizeDelta_[i] = size;
    // The y axis points up, so distances from the upper edge are negative. Distance 10, size 50
    // and pivot 0.5 give -35, which puts the top at -10.
    anchoredPosition_[i] = isVertical ? -distance - size * (1 - pivot_[i]) : distance + size * pivot_[i];
    Place();
}

// ---- Geometry ----

std::array<Vector3, 4> UIRect::WorldCorners() const {
    const Rect rect = LocalRect();
    const SceneObject& object = Owner();
    return {object.PointToWorld({rect.x, rect.y, 0}), object.PointToWorld({rect.x, rect.Top(), 0}),
            object.PointToWorld({rect.Right(), rect.Top(), 0}), object.PointToWorld({rect.Right(), rect.y, 0})};
}

Rect UIRect::BoundsIn(const UIRect& root) const {
    Vector2 min(std::numeric_limits<float>::max()), max(std::numeric_limits<float>::lowest());
    const auto include = [&](const auto& self, const SceneObject& object) -> void {
        if (const UIRect* rect = object.Rect())
            for (const Vector3& corner : rect->WorldCorners()) {
                const Vector2 point(root.Owner().PointToLocal(corner));
                min = glm::min(min, point);
                max = glm::max(max, point);
            }
        // If the object has a RectMask, its children are left out, because the mask hides everything that reaches
        // beyond it.
        if (object.GetComponent<RectMask>()) return;
        for (const SceneObject* child : object.Children())
            if (child->IsActive()) self(self, *child);
    };
    // Only children are tested for being active, so this object counts even if it is inactive
    // itself.
    include(include, Owner());
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

std::optional<Vector2> UIRect::LocalPointOn(const Ray& ray) const {
    const Matrix& toWorld = Owner().ToWorld();
    const Vector3 right(toWorld[0]), up(toWorld[1]), origin(toWorld[3]);
    const Vector3 normal = glm::cross(right, up);
    const float area = glm::dot(normal, normal), towards = glm::dot(ray.direction, normal);
    // `area` is the squared length of the normal. It is 0 if an axis is scaled to nothing; a tiny
    // `towards` means that the ray runs along the plane. Both would spoil the divisions below.
    if (area == 0 || std::abs(towards) < 1e-6f * std::sqrt(area)) return std::nullopt;
    const float distance = glm::dot(origin - ray.origin, normal) / towards;
    if (distance < 0) return std::nullopt;
    const Vector3 point = ray.origin - origin + ray.direction * distance;
    // Solves point = x * right + y * up, which also holds for scaled or skewed axes. With right
    // (2, 0, 0), up (0, 1, 0) and point (6, 3, 0), x is 12 / 4 = 3.
    return Vector2(glm::dot(glm::cross(point, up), normal), glm::dot(glm::cross(right, point), normal)) / area;
}

std::optional<Vector2> UIRect::ScreenToLocal(Vector2 screenPoint) const {
    const auto canvas = GetCanvas();
    const auto ray = canvas ? canvas->RayThrough(screenPoint) : Canvas::ScreenRay(screenPoint);
    return ray ? LocalPointOn(*ray) : std::nullopt;
}

Vector2 UIRect::LocalToScreen(Vector2 point) const {
    const Vector3 world = Owner().PointToWorld({point, 0});
    const auto canvas = GetCanvas();
    const auto camera = canvas ? canvas->GetCamera() : nullptr;
    // Without a camera, the world's x and y serve directly as screen coordinates.
    return Vector2(camera ? camera->WorldToScreen(world) : world);
}

bool UIRect::ContainsScreenPoint(Vector2 screenPoint) const {
    const auto local = ScreenToLocal(screenPoint);
    return local && LocalRect().Contains(*local);
}

Handle<Canvas> UIRect::GetCanvas() const {
    for (const SceneObject* object = &Owner(); object; object = object->parent_)
        if (object->rect_ && object->rect_->canvas_) return object->rect_->canvas_;
    return nullptr;
}

// ---- Following the parent's rectangle ----

void UIRect::OnCreate() {
    if (isNew_) PlaceNew();
}

UIRect* UIRect::ParentRect() const {
    const SceneObject* parent = Owner().parent_;
    return parent ? parent->rect_ : nullptr;
}

Vector2 UIRect::AnchorPoint() const {
    const UIRect* parent = ParentRect();
    if (!parent) return Vector2(0);
    const Rect around = parent->LocalRect();
    // In a parent 200 wide with pivot 0.5, anchors at 0.25 and 0.75 and an own pivot of 0 give
    // -100 + 200 * 0.25 = -50.
    return Vector2(around.x, around.y) + parent->size_ * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

void UIRect::Place() {
    SceneObject& object = Owner();
    const UIRect* parent = ParentRect();
    const Vector2 size = sizeDelta_ + (parent ? parent->size_ * (anchorMax_ - anchorMin_) : Vector2(0));
    const Vector3 position(AnchorPoint() + anchoredPosition_, object.position_.z);
    if (position != object.position_) {
        object.position_ = position;
        object.MarkMoved();
    }
    // A mere move ends here, because the children's positions are relative to this object. The new
    // size must be stored before ShapeChanged, since the children read it in their own Place.
    if (size == size_) return;
    size_ = size;
    ShapeChanged();
    onResized();
}

void UIRect::PlaceNew() {
    isNew_ = false;
    Place();
    // Place reaches the children only if the size differs from its initial value, so new ones are
    // placed here in any case, parents before children.
    for (const SceneObject* child : Owner().children_)
        if (child->rect_ && child->rect_->isNew_) child->rect_->PlaceNew();
}

// Reverses the position step of Place, so that the next Place arrives at the same local position.
void UIRect::PlacedByHand() { anchoredPosition_ = Vector2(Owner().position_) - AnchorPoint(); }

// Updates everything that depends on size and pivot. Uses indices instead of iterators, because the called components
// may add components or children.
void UIRect::ShapeChanged() {
    ++version_;
    const SceneObject& object = Owner();
    for (size_t i = 0; i < object.components_.size(); ++i)
        if (Component* component = object.components_[i]; component->GetClass()->canvasRole == CanvasRole::Graphic)
            static_cast<Graphic*>(component)->MeshChanged();
    for (size_t i = 0; i < object.children_.size(); ++i)
        if (UIRect* child = object.children_[i]->rect_) child->Place();
    Layout::Mark(*this);
}

void UIRect::ComponentChanged(const Component& component) {
    const CanvasRole role = component.GetClass()->canvasRole;
    if (role == CanvasRole::None) return;
    if (role == CanvasRole::Modifier)
        if (const auto graphic = GetComponent<Graphic>()) graphic->MeshChanged();
    ContentChanged();
}

void UIRect::ContentChanged() {
    Layout::Mark(*this);
    if (UIRect* parent = ParentRect()) Layout::Mark(*parent);
    // Goes on to the root, unlike GetCanvas, so that canvases around the nearest one are notified
    // too.
    for (const SceneObject* object = &Owner(); object; object = object->parent_)
        if (object->rect_ && object->rect_->canvas_) object->rect_->canvas_->ContentChanged();
}

}  // namespace engine
