/*
 * Scrolls content inside a viewport by drag, wheel, scroll bar or leftover speed. These routes end
 * in MoveContent, while ContentArea and Overstretch measure in the viewport's space how far the
 * content lies past an edge. In a frame, OnLateFrame first measures the finger's speed or lets the
 * content glide, then compares the places with the stored ones and, on a change, updates bars and
 * fade before it calls the listeners. The speed is measured against previousPosition_, so that
 * field may be overwritten only afterwards.
 */
#include "engine/controls/ScrollView.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/controls/Scrollbar.h"

namespace engine {

BIND(ScrollView, movementType, horizontal, vertical, elasticity, inertia, decelerationRate, scrollSensitivity, edgeFade,
     content_, viewport_, horizontalScrollbar_, verticalScrollbar_, horizontalScrollbarVisibility_,
     verticalScrollbarVisibility_, horizontalScrollbarSpacing_, verticalScrollbarSpacing_, change)

namespace {

constexpr Axis kAxes[] = {Axis::Horizontal, Axis::Vertical};
constexpr float kSlowest = 1;        // canvas units a second; content that glides more slowly stops
constexpr float kUnnoticed = 0.01f;  // canvas units; smaller differences of places and sizes are ignored
// Share of the finger's movement that the content follows at first when it is pulled past its edge.
constexpr float kHold = 0.55f;

int Index(Axis axis) { return static_cast<int>(axis); }
float Begin(const Rect& rect, Axis axis) { return axis == Axis::Horizontal ? rect.x : rect.y; }
float Length(const Rect& rect, Axis axis) { return axis == Axis::Horizontal ? rect.width : rect.height; }
float End(const Rect& rect, Axis axis) { return Begin(rect, axis) + Length(rect, axis); }

// Returns whether the rectangle has no size yet, as in a window that grows out of a point. Nothing can be measured
// then.
bool IsPoint(const UIRect& rect) {
    const auto corners = rect.WorldCorners();
    return corners[0] == corners[2];
}

}  // namespace

const UIRect& ScrollView::Viewport() const { return viewport_ ? *viewport_ : *Owner().Rect(); }

// ---- Place of the content ----

Rect ScrollView::ContentPlace() const {
    // Takes the box around all four corners, so that content that is rotated or scaled against the
    // viewport is still measured in full.
    const auto corners = content_->WorldCorners();
    Vector2 min(Viewport().Owner().PointToLocal(corners[0])), max = min;
    for (const Vector3& corner : corners) {
        const Vector2 point(Viewport().Owner().PointToLocal(corner));
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

Rect ScrollView::ContentArea() const {
    const Rect view = ViewArea();
    if (!content_) return view;
    Rect content = ContentPlace();
    // Content smaller than the view gets the missing length added on both sides in proportion to
    // its pivot, which decides where it rests. With a view 100 high, content 60 high and a pivot
    // of 1 at the top, all 40 go below it, so it stays at the top edge.
    const Vector2 missing = glm::max(Vector2(view.width - content.width, view.height - content.height), Vector2(0));
    const Vector2 before = missing * content_->Pivot();
    return {content.x - before.x, content.y - before.y, content.width + missing.x, content.height + missing.y};
}

Vector2 ScrollView::Overstretch(Vector2 moved) const {
    Vector2 back(0);
    if (movementType == MovementType::Unrestricted) return back;
    const Rect view = ViewArea(), content = ContentArea();
    for (const Axis axis : kAxes) {
        if (!Moves(axis)) continue;
        // A gap at the beginning makes `before` negative, a gap at the end makes `after` positive.
        // With a view from 0 to 100 and content from 20 to 320, `before` is -20, which is the way
        // back. ContentArea is at least as long as the view, so there can't be a gap on both
        // sides.
        const float before = Begin(view, axis) - (Begin(content, axis) + moved[Index(axis)]);
        const float after = End(view, axis) - (End(content, axis) + moved[Index(axis)]);
        if (before < -kUnnoticed)
            back[Index(axis)] = before;
        else if (after > kUnnoticed)
            back[Index(axis)] = after;
    }
    return back;
}

float ScrollView::PositionAlong(Axis axis) const {
    const Rect view = ViewArea(), content = ContentArea();
    const float hidden = Length(content, axis) - Length(view, axis);
    const float before = Begin(view, axis) - Begin(content, axis);
    // Content that fits has nothing hidden to divide by, so the result only tells whether it was
    // pulled towards the beginning. Otherwise, with 200 units hidden and 50 of them before the
    // view, the position is 0.25.
    if (hidden <= kUnnoticed) return before > kUnnoticed ? 1 : 0;
    return before / hidden;
}

void ScrollView::SetPositionAlong(Axis axis, float position) {
    if (!content_) return;
    // Lays out the canvas first, because the content's size may not be final yet.
    if (!Layout::IsRunning()) Canvas::UpdateAll();
    const Rect view = ViewArea(), content = ContentArea();
    const float hidden = Length(content, axis) - Length(view, axis);
    // Reverses PositionAlong: with 200 units hidden, position 0.25 puts the content's beginning 50
    // before the view's. If it now lies 80 before it, the content has to move by 30.
    const float way = Begin(view, axis) - position * hidden - Begin(content, axis);
    if (std::abs(way) <= kUnnoticed) return;
    Vector2 target = content_->AnchoredPosition();
    target[Index(axis)] += way;
    // A remaining glide would carry the content away from the place set here.
    velocity_[Index(axis)] = 0;
    MoveContent(target);
}

void ScrollView::SetPosition(Vector2 position) {
    for (const Axis axis : kAxes) SetPositionAlong(axis, position[Index(axis)]);
}

void ScrollView::MoveContent(Vector2 anchoredPosition) { content_->SetAnchoredPosition(anchoredPosition); }

// Moves the starting point of the drag and the last frame's position along with the content.
// Otherwise the next OnDrag would undo the shift, and MeasureVelocity would take it for a fast
// movement. It bypasses MoveContent, and content_ must be set.
void ScrollView::ShiftContent(Vector2 distance) {
    content_->SetAnchoredPosition(content_->AnchoredPosition() + distance);
    contentStart_ += distance;
    previousPosition_ += distance;
}

// ---- Dragging ----

bool ScrollView::DragsAlong(Vector2 way) const {
    // The longer component decides the axis; if both are equal, the drag counts as vertical.
    return Moves(std::abs(way.x) > std::abs(way.y) ? Axis::Horizontal : Axis::Vertical);
}

bool ScrollView::IsGliding() const { return !isDragged_ && glm::length(velocity_) > kFastestAim; }

void ScrollView::OnInitializePotentialDrag(const PointerEvent&) { StopMovement(); }

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    // The drag starts `pull` behind the finger, so the next OnDrag also moves the content by that
    // pull.
    const Vector2 pull = FirstPull(event.position - event.pressPosition, event.delta);
    const auto finger = Viewport().ScreenToLocal(event.position - pull);
    if (!content_ || !IsActive() || !finger) return;
    isDragged_ = true;
    fingerStart_ = *finger;
    contentStart_ = content_->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    const auto finger = Viewport().ScreenToLocal(event.position);
    if (!isDragged_ || !content_ || !finger) return;
    const Vector2 now = content_->AnchoredPosition();
    Vector2 target = now;
    // Adds the finger's whole way to the place at the start instead of summing up steps. So after
    // a pull past the edge, the content retraces its way when the finger returns.
    for (const Axis axis : kAxes) {
        const int i = Index(axis);
        if (Moves(axis)) target[i] = contentStart_[i] + (*finger)[i] - fingerStart_[i];
    }
    // ContentArea measures the content where it is now, so Overstretch needs the distance from
    // there, not the target itself.
    const Vector2 missing = Overstretch(target - now);
    target += missing;
    // `target` now lies at the edge. `missing` points back inside, so subtracting its yield moves
    // the content outwards again: in a view of 100, a pull of 20 past the edge leaves it about 9.9
    // past it.
    if (movementType == MovementType::Elastic)
        for (const Axis axis : kAxes) target[Index(axis)] -= Yield(missing[Index(axis)], Length(ViewArea(), axis));
    MoveContent(target);
}

void ScrollView::OnEndDrag(const PointerEvent&) {
    // Clears the flag even if the content is gone. An end without a drag that began here changes
    // nothing.
    if (!std::exchange(isDragged_, false) || !content_) return;
    // If the finger lifts early in a frame, the movement of that frame seems too slow. So the last frame can raise the
    // speed, but not lower it.
    const Vector2 before = velocity_;
    MeasureVelocity(Clock::RealDeltaTime());
    if (glm::length(velocity_) < glm::length(before)) velocity_ = before;
}

float ScrollView::Yield(float overstretch, float viewSize) const {
    if (viewSize <= 0) return 0;
    // The part grows towards 1 but stays below it, so the content can't be pulled further than the
    // view's size, and each further bit of pull moves it less.
    const float part = 1 - 1 / (std::abs(overstretch) * kHold / viewSize + 1);
    return std::copysign(part * viewSize, overstretch);
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (!content_) return;
    Vector2 target = content_->AnchoredPosition();
    const Vector2 before = target;
    target[vertical ? 1 : 0] -= event.scroll * scrollSensitivity;
    // Adds the way back without any yield, so the wheel stops at the edge even if the movement is
    // elastic.
    MoveContent(target + Overstretch(target - before));
}

// ---- Movement without a finger ----

void ScrollView::OnEnable() { ListenToBars(true); }

void ScrollView::OnDisable() {
    ListenToBars(false);
    isDragged_ = false;
    StopMovement();
}

void ScrollView::OnLateFrame() {
    // Returns before the stored places are overwritten, so a change made meanwhile is still
    // noticed once the viewport has a size.
    if (!content_ || IsPoint(Viewport())) return;
    if (const float seconds = Clock::RealDeltaTime(); seconds > 0)
        isDragged_ ? MeasureVelocity(seconds) : Glide(seconds);

    const Rect view = ViewArea(), content = ContentArea();
    const Vector2 position = content_->AnchoredPosition();
    const bool hasChanged = view != previousView_ || content != previousContent_ || position != previousPosition_;
    // Stored before anything below runs. If a listener moves the content, or the bars change the
    // viewport's size, the next frame sees a difference and reports it.
    previousView_ = view;
    previousContent_ = content;
    previousPosition_ = position;
    if (!hasChanged) return;
    ShowBars();
    ShowFade(view, content);
    RunCalls(change, *this, Position());
    onChange(Position());
}

void ScrollView::MeasureVelocity(float seconds) {
    if (!inertia || seconds <= 0) return;
    const Vector2 current = (content_->AnchoredPosition() - previousPosition_) / seconds;
    // Smooths the speed over several frames: after a frame of 0.02 seconds the new speed counts
    // for a fifth, so a jump from 0 to 500 gives 100. From 0.1 seconds on, it replaces the old
    // one.
    velocity_ = glm::mix(velocity_, current, std::min(seconds * 10, 1.0f));
}

void ScrollView::Glide(float seconds) {
    const Vector2 missing = Overstretch();
    if (missing == Vector2(0) && velocity_ == Vector2(0)) return;
    const Vector2 before = content_->AnchoredPosition();
    Vector2 target = before;
    for (int i = 0; i < 2; ++i) {
        // Each axis is treated alone: one can spring back while the other still glides.
        if (movementType == MovementType::Elastic && missing[i] != 0) {
            target[i] = SmoothDamp(before[i], before[i] + missing[i], velocity_[i], elasticity, seconds);
            // Ends the spring less than half a unit from the edge, so that the content comes to
            // rest exactly there.
            if (std::abs(before[i] + missing[i] - target[i]) < kSlowest / 2) {
                target[i] = before[i] + missing[i];
                velocity_[i] = 0;
            }
        } else {
            // The power makes the slowdown independent of the frame rate: two frames of half a
            // second leave the same share as one of a full second. At a rate of 0.135, a speed of
            // 1000 drops to 135 after one second.
            velocity_[i] *= inertia ? std::pow(decelerationRate, seconds) : 0;
            if (std::abs(velocity_[i]) < kSlowest) velocity_[i] = 0;
            target[i] += velocity_[i] * seconds;
        }
    }
    if (movementType == MovementType::Clamped) target += Overstretch(target - before);
    if (target != before) MoveContent(target);
}

// ---- Scroll bars ----

void ScrollView::SetVerticalScrollbar(Handle<Scrollbar> bar) {
    // The old bar has to be released before it is replaced, or it would go on scrolling this view.
    // While the view is inactive the new bar isn't connected; OnEnable does that.
    ListenToBars(false);
    verticalScrollbar_ = std::move(bar);
    ListenToBars(IsActive());
}

void ScrollView::ListenToBars(bool listen) {
    const auto update = [&](const Handle<Scrollbar>& bar, void (ScrollView::*follow)(float)) {
        if (!bar) return;
        if (listen)
            bar->onChange.Add(this, follow);
        else
            bar->onChange.Remove(this, follow);
    };
    update(horizontalScrollbar_, &ScrollView::FollowHorizontalBar);
    update(verticalScrollbar_, &ScrollView::FollowVerticalBar);
}

void ScrollView::FollowHorizontalBar(float value) {
    // ShowBar sets the bar's value, which calls this function at once. Without the check, content
    // pulled past its edge would jump back, because the bar limits its value to 0 to 1, and its
    // speed would be lost.
    if (!isShowingBars_) SetPositionAlong(Axis::Horizontal, value);
}

void ScrollView::FollowVerticalBar(float value) {
    if (!isShowingBars_) SetPositionAlong(Axis::Vertical, value);
}

float ScrollView::ShownShare(Axis axis) const {
    const float length = Length(ContentArea(), axis);
    // The handle shrinks while the content is pulled past its edge: with a view of 100 and content
    // of 400, a pull of 20 lowers the share from 0.25 to 0.2.
    const float seen = Length(ViewArea(), axis) - std::abs(Overstretch()[Index(axis)]);
    return length > 0 ? seen / length : 1;
}

void ScrollView::ShowBars() {
    isShowingBars_ = true;
    // Both bars come first, because MakeRoomForBars asks which of them are active.
    for (const Axis axis : kAxes) ShowBar(axis);
    MakeRoomForBars();
    isShowingBars_ = false;
}

void ScrollView::ShowFade(const Rect& view, const Rect& content) {
    const auto mask = edgeFade > 0 ? Viewport().GetComponent<RectMask>() : nullptr;
    if (!mask) return;
    const Vector4 hidden(view.x - content.x, view.y - content.y, content.Right() - view.Right(),
                         content.Top() - view.Top());
    const float x = horizontal ? edgeFade : 0, y = vertical ? edgeFade : 0;
    // The fade is no wider than what is hidden beyond that edge: with an edgeFade of 30 and 12
    // units hidden at the left, it is 12 there. At an edge with nothing hidden it is 0.
    mask->SetFade(glm::clamp(hidden, Vector4(0), Vector4(x, y, x, y)));
}

void ScrollView::ShowBar(Axis axis) {
    const bool isHorizontal = axis == Axis::Horizontal;
    const Handle<Scrollbar> bar = isHorizontal ? horizontalScrollbar_ : verticalScrollbar_;
    const ScrollbarVisibility mode = isHorizontal ? horizontalScrollbarVisibility_ : verticalScrollbarVisibility_;
    if (!bar) return;
    // The share comes before the value, because SetValue calls listeners, which can then read both
    // up to date.
    bar->SetShownShare(ShownShare(axis));
    bar->SetValue(PositionAlong(axis));
    if (mode != ScrollbarVisibility::Permanent)
        bar->Owner().SetActive(Length(ContentArea(), axis) > Length(ViewArea(), axis) + kUnnoticed);
}

// Fits the viewport beside the visible scroll bars: a horizontal bar stands below it, a vertical one to its right. The
// corner between the bars stays free.
void ScrollView::MakeRoomForBars() {
    const auto expanding = [](const Handle<Scrollbar>& bar, ScrollbarVisibility visibility) -> Handle<UIRect> {
        return bar && visibility == ScrollbarVisibility::AutoHideAndExpandViewport ? bar->Owner().Rect() : nullptr;
    };
    const Handle<UIRect> below = expanding(horizontalScrollbar_, horizontalScrollbarVisibility_),
                         beside = expanding(verticalScrollbar_, verticalScrollbarVisibility_);
    if (!viewport_ || (!below && !beside)) return;
    Vector2 room(0);
    // A hidden bar takes no room, so the viewport grows back. A visible one 20 wide with a spacing
    // of 5 moves the right edges of the viewport and the lower bar in by 25.
    if (beside && beside->Owner().IsActive()) room.x = beside->Width() + verticalScrollbarSpacing_;
    if (below && below->Owner().IsActive()) room.y = below->Height() + horizontalScrollbarSpacing_;
    viewport_->SetOffsets({0, room.y}, {-room.x, 0});
    if (below) below->SetOffsets({0, below->OffsetMin().y}, {-room.x, below->OffsetMax().y});
    if (beside) beside->SetOffsets({beside->OffsetMin().x, room.y}, {beside->OffsetMax().x, 0});
}

}  // namespace engine
