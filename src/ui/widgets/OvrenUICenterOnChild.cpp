#include "ui/widgets/OvrenUICenterOnChild.h"

#include "engine/canvas/Graphic.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/ScrollView.h"

BIND(OvrenUICenterOnChild, CenterChildScale, OtherChildScale, TransformSpeed, ScaleSpeed, OpacitySpeed, ChildMasks,
     MaskOpacity)

namespace {
constexpr float kSwing = 0.15f;  // seconds for which a swipe counts on when it chooses the next child
constexpr float kSmallest = 0.01f;
}  // namespace

void OvrenUICenterOnChild::OnStart() {
    scroll_ = GetComponent<ScrollView>();
    scroll_->movement = ScrollView::Movement::Unrestricted;  // the first and the last one can be in the middle, too
}

std::span<SceneObject* const> OvrenUICenterOnChild::Children() const { return scroll_->Content()->Owner().Children(); }

Handle<SceneObject> OvrenUICenterOnChild::CurCenterChildItem() const {
    return scroll_ ? scroll_->Content()->Owner().Child(center_) : nullptr;
}

void OvrenUICenterOnChild::SetCenterChild(int index) {
    if (std::exchange(center_, index) != index) CenterChanged(index);
}

// How the content has to move to bring the child into the middle.
Vector2 OvrenUICenterOnChild::WayTo(int index) const {
    const SceneObject& child = *Children()[index];
    const Vector2 place(scroll_->Content()->Owner().LocalPosition() + child.LocalPosition());
    const Vector2 way = scroll_->Viewport().LocalRect().Center() - place - child.Rect()->LocalRect().Center();
    return {scroll_->horizontal ? way.x : 0, scroll_->vertical ? way.y : 0};
}

int OvrenUICenterOnChild::FindClosestChild(Vector2 ahead) const {
    int closest = 0;
    const auto distance = [&](int index) { return glm::length(WayTo(index) - ahead); };
    for (int i = 1; i < static_cast<int>(Children().size()); ++i)
        if (distance(i) < distance(closest)) closest = i;
    return closest;
}

void OvrenUICenterOnChild::OnLateFrame() {
    if (Children().empty()) return;
    const float seconds = Clock::RealDeltaTime();
    const bool wasHeld = std::exchange(isHeld_, scroll_->IsDragged());
    if (isHeld_ || wasHeld) SetCenterChild(FindClosestChild(isHeld_ ? Vector2(0) : scroll_->Velocity() * kSwing));
    center_ = std::clamp(center_, 0, static_cast<int>(Children().size()) - 1);
    if (!isHeld_) {
        scroll_->StopMovement();
        const Vector2 way = WayTo(center_) * std::min(TransformSpeed * seconds, 1.0f);
        if (way != Vector2(0)) scroll_->Content()->SetAnchoredPosition(scroll_->Content()->AnchoredPosition() + way);
    }
    ShowSizes(seconds);
}

void OvrenUICenterOnChild::ShowSizes(float seconds) {
    const auto children = Children();
    for (int i = 0; i < static_cast<int>(children.size()); ++i) {
        const float distance = static_cast<float>(std::abs(i - center_));
        const float size = i == center_ ? CenterChildScale : std::max(1 - OtherChildScale * distance, kSmallest);
        children[i]->SetLocalScale(Lerp(children[i]->LocalScale(), Vector3(size), ScaleSpeed * seconds));
        if (i >= static_cast<int>(ChildMasks.size()) || !ChildMasks[i]) continue;
        const float opacity = i == center_ ? 0 : MaskOpacity;
        ChildMasks[i]->SetAlpha(Lerp(ChildMasks[i]->GetColor().a, opacity, OpacitySpeed * seconds));
    }
}
