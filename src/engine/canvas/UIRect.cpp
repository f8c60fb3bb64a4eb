#include "engine/canvas/UIRect.h"

#include "engine/SceneObject.h"

namespace engine {

BIND(UIRect, anchorMin_, anchorMax_, pivot_, anchoredPosition_, sizeDelta_)

void UIRect::SetAnchors(Vector2 min, Vector2 max) {
    anchorMin_ = min;
    anchorMax_ = max;
    Place();
}

void UIRect::SetPivot(Vector2 pivot) {
    pivot_ = pivot;
    changed_ = true;
    Place();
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
    anchoredPosition_ = min + sizeDelta_ * pivot_;
    Place();
}

void UIRect::SetSize(Vector2 size) { SetSizeDelta(sizeDelta_ + size - size_); }

void UIRect::Stretch() {
    anchorMin_ = Vector2(0);
    anchorMax_ = Vector2(1);
    SetOffsets(Vector2(0), Vector2(0));
}

std::array<Vector3, 4> UIRect::WorldCorners() const {
    const engine::Rect rect = LocalRect();
    const SceneObject& object = Owner();
    return {object.PointToWorld({rect.x, rect.y, 0}), object.PointToWorld({rect.x, rect.Top(), 0}),
            object.PointToWorld({rect.Right(), rect.Top(), 0}), object.PointToWorld({rect.Right(), rect.y, 0})};
}

Vector2 UIRect::AnchorPoint() const {
    const SceneObject& object = Owner();
    const UIRect* parent = object.parent_ ? object.parent_->Rect() : nullptr;
    if (!parent) return Vector2(0);
    const engine::Rect around = parent->LocalRect();
    return Vector2(around.x, around.y) + parent->size_ * (anchorMin_ + (anchorMax_ - anchorMin_) * pivot_);
}

void UIRect::Place() {
    SceneObject& object = Owner();
    const UIRect* parent = object.parent_ ? object.parent_->Rect() : nullptr;
    const Vector2 size = sizeDelta_ + (parent ? parent->size_ * (anchorMax_ - anchorMin_) : Vector2(0));
    const Vector3 position(AnchorPoint() + anchoredPosition_, object.position_.z);
    if (position != object.position_) {
        object.position_ = position;
        object.MarkMoved();
    }
    const bool resized = size != size_;
    size_ = size;
    changed_ |= resized;
    // The children hang on this rectangle's size and pivot.
    for (SceneObject* child : object.children_)
        if (child->rect_) child->rect_->Place();
    if (resized) onResized();
}

void UIRect::PlacedByHand() { anchoredPosition_ = Vector2(Owner().position_) - AnchorPoint(); }

}  // namespace engine
