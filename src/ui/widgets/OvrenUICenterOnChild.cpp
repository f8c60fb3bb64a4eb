/*
 * Keeps one child of a scroll view's content as the middle one and eases the content until that
 * child is there. A drag suspends this and picks the nearest child anew at each step; letting go
 * or calling SetCenterChild() resumes it. OnLateFrame() first reports a new choice, then adjusts
 * sizes and masks, and moves the content last.
 */
#include "ui/widgets/OvrenUICenterOnChild.h"

#include "engine/canvas/LayoutGroup.h"
#include "engine/controls/ScrollView.h"

BIND(OvrenUICenterOnChild, Dir, CenterChildScale, OtherChildScale, TransformSpeed, ScaleSpeed, OpacitySpeed, AddMask,
     ChildMasks, MaskOpacity)

static constexpr float kSmallestChild = 0.01f;

void OvrenUICenterOnChild::OnCreate() {
    scroll_ = GetComponent<ScrollView>();
    if (!scroll_) return LogError("{}: a carousel needs a scroll view", Owner().Path());
    if (!Content().GetComponent<LayoutGroup>())
        LogError("{}: the content of a carousel needs a layout", Owner().Path());
    // Lets the content move beyond its ends. Otherwise the first and the last child could never reach the middle.
    scroll_->movementType = ScrollView::MovementType::Unrestricted;
}

// Requires scroll_, which stays null if OnCreate() found no scroll view.
SceneObject& OvrenUICenterOnChild::Content() const { return scroll_->Content()->Owner(); }

int OvrenUICenterOnChild::ChildCount() const { return scroll_ ? static_cast<int>(Content().Children().size()) : 0; }

Handle<SceneObject> OvrenUICenterOnChild::CurCenterChildItem() const {
    return scroll_ ? Content().Child(center_) : nullptr;
}

float OvrenUICenterOnChild::GetChildItemWidth(int index) const { return Content().Child(index)->Rect()->SizeDelta().x; }
float OvrenUICenterOnChild::GetChildItemHeight(int index) const {
    return Content().Child(index)->Rect()->SizeDelta().y;
}

void OvrenUICenterOnChild::SetCenterChild(int index) {
    center_ = index;
    isCentering_ = true;
    // The "or" keeps a report that is already due, such as the first one.
    isNewsDue_ |= index != lastTold_;
}

// Returns the content's position with this child in the middle.
float OvrenUICenterOnChild::PositionFor(int index) const {
    // If the middle of the view is at 0 and that of the child at 300 within the content, the
    // content must be at -300.
    const SceneObject& child = *Content().Child(index);
    const Vector2 middle = Vector2(child.LocalPosition()) + child.Rect()->LocalRect().Center();
    return (scroll_->Viewport().LocalRect().Center() - middle)[Along()];
}

float OvrenUICenterOnChild::FindClosestChildPos(float currentPos, int& index) const {
    const auto distance = [&](int child) { return std::abs(PositionFor(child) - currentPos); };
    index = -1;
    // Only a smaller distance replaces the choice, so the earlier child wins a tie.
    for (int child = 0; child < ChildCount(); ++child)
        if (index < 0 || distance(child) < distance(index)) index = child;
    return index < 0 ? 0 : PositionFor(index);
}

// ---- Dragging ----

int OvrenUICenterOnChild::NearestChild() const {
    int index = -1;
    FindClosestChildPos(Content().LocalPosition()[Along()], index);
    return index;
}

bool OvrenUICenterOnChild::DragsAlong(Vector2 way) const { return scroll_ && scroll_->DragsAlong(way); }

void OvrenUICenterOnChild::OnBeginDrag(const PointerEvent&) { isCentering_ = false; }

void OvrenUICenterOnChild::OnDrag(const PointerEvent&) {
    center_ = NearestChild();
    isNewsDue_ = true;
}

void OvrenUICenterOnChild::OnEndDrag(const PointerEvent&) { SetCenterChild(NearestChild()); }

// ---- Updating sizes and masks in each frame ----

void OvrenUICenterOnChild::OnLateFrame() {
    if (!scroll_) return;
    // The flag is cleared before the call, so if the listener picks another child, that is
    // reported in the next frame.
    if (std::exchange(isNewsDue_, false)) _centerChanged(lastTold_ = center_);
    if (!CurCenterChildItem()) return;
    const float seconds = Clock::DeltaTime();
    ShowSizes(seconds);
    ShowMasks(seconds);
    if (!isCentering_) return;
    // Movement left over from a swipe would work against the easing below.
    scroll_->StopMovement();
    Vector3 position = Content().LocalPosition();
    const float goal = PositionFor(center_);
    if (std::abs(position[Along()] - goal) <= 0.01f) return;
    // Covers a share of the remaining way, so the content slows down near the goal: at speed 20, a
    // frame of 0.02 seconds covers 40 percent.
    position[Along()] = Lerp(position[Along()], goal, TransformSpeed * seconds);
    Content().SetLocalPosition(position);
}

void OvrenUICenterOnChild::ShowSizes(float seconds) {
    for (int i = 0; SceneObject * child : Content().Children()) {
        const auto distance = static_cast<float>(std::abs(i++ - center_));
        // With the default values, the middle child tends to 1.3, its neighbours to 0.9 and the
        // next ones to 0.8. From the tenth on, the lower bound keeps the size from reaching zero
        // or turning negative.
        const float size = distance == 0 ? CenterChildScale : std::max(1 - OtherChildScale * distance, kSmallestChild);
        child->SetLocalScale(Lerp(child->LocalScale(), Vector3(size), ScaleSpeed * seconds));
    }
}

bool OvrenUICenterOnChild::MaskCheck() const {
    return !ChildMasks.empty() && std::ssize(ChildMasks) == ChildCount() &&
           std::ranges::all_of(ChildMasks, [](const auto& mask) { return bool(mask); });
}

void OvrenUICenterOnChild::ShowMasks(float seconds) {
    if (AddMask && !MaskCheck()) {
        LogError("{}: masks of the carousel are missing", Owner().Path());
        // Limits the error to one message instead of one per frame. From here on, the masks that
        // exist are set to be fully transparent.
        AddMask = false;
    }
    for (int i = 0; const auto& mask : ChildMasks) {
        const float opacity = i++ == center_ ? 0 : MaskOpacity;
        if (mask) mask->SetAlpha(AddMask ? Lerp(mask->GetColor().a, opacity, OpacitySpeed * seconds) : 0);
    }
}
