#include "ui/widgets/ReuseGridLayoutGroup.h"

#include "engine/canvas/GridLayout.h"
#include "engine/canvas/SizeFitter.h"
#include "engine/controls/ScrollView.h"

BIND(ReuseGridLayoutGroup, minAmount, Factor, loop, UseCenterOnChild, springback_factor, OnLeft, OnRight)

namespace {

constexpr float kArrived = 2;       // distance to the goal, in canvas units, at which a glide ends
constexpr float kBeyondLimit = 10;  // canvas units that a drag may go beyond a limit

// In C++, -1 % 5 is -1; adding the count and dividing again gives 4, so places before the start
// also find a slot and an item. The count must not be 0.
int Wrapped(int number, int count) { return ((number % count) + count) % count; }

}  // namespace

void ReuseGridLayoutGroup::ChangeLoopRect() {
    // UpdateChildren() compares this with `loop`, to set up the view again after a change.
    ChangeLoop = loop;
    scrollRect = GetComponentInParents<ScrollView>();
    if (!scrollRect) return LogError("{}: the parent of a strip needs a scroll view", Owner().Path());
    // Only a strip that is the scroll view's content decides how far the view moves, not a strip that merely moves
    // along.
    if (scrollRect->Content().Get() == Owner().Rect())
        scrollRect->movementType = loop ? ScrollView::MovementType::Unrestricted : ScrollView::MovementType::Clamped;
}

void ReuseGridLayoutGroup::Init(int count, float ratio) {
    amount = count;
    glide_.reset();
    SetAdaptation(ratio);
    // Needs the line size that results from SetAdaptation().
    SetPlace(0);
}

void ReuseGridLayoutGroup::FindSlots() {
    for (const SceneObject* child : Owner().Children()) slots_.push_back({child->Rect(), {}});
    const auto grid = GetComponent<GridLayout>();
    direction_ = grid->GetConstraint() == GridLayout::Constraint::Columns ? Axis::Vertical : Axis::Horizontal;
    slotsInLine_ = std::max(grid->ConstraintCount(), 1);
    templateSize_ = grid->CellSize();
    templatePadding_ = grid->GetPadding();
    spacing_ = grid->Spacing();
    // Show() and SetAdaptation() set positions and sizes themselves from here on; the grid and the
    // fitter would overwrite them.
    grid->SetEnabled(false);
    if (const auto fitter = GetComponent<SizeFitter>()) fitter->SetEnabled(false);
}

void ReuseGridLayoutGroup::SetAdaptation(float ratio) {
    if (slots_.empty()) FindSlots();
    // Empty places make the next UpdateChildren() lay out and fill all the slots again.
    for (Slot& slot : slots_) slot.place.reset();
    cellSize_ = templateSize_ * ratio;
    UIRect& content = *Owner().Rect();
    const Padding& padding = templatePadding_;
    // Each line includes a gap, so the last one is taken off: 10 lines of 100 with gaps of 10 are
    // 1090 long.
    const float length = static_cast<float>(LineCount()) * LineSize() - spacing_[IndexOf(direction_)];
    if (direction_ == Axis::Horizontal) {
        corner_ = {padding.left, std::trunc(padding.top * ratio)};
        content.SetWidth(padding.left + length + padding.right);
    } else {
        const float width = static_cast<float>(slotsInLine_) * (cellSize_.x + spacing_.x) - spacing_.x;
        // Centres the columns: three cells of 200 with gaps of 20 take 640, which leaves 30 on
        // each side in a width of 700.
        corner_ = {std::floor((content.Width() - width) / 2), padding.top};
        content.SetHeight(padding.top + length + padding.bottom);
    }
}

// ---- Scroll position ----

float ReuseGridLayoutGroup::LineSize() const { return std::max((cellSize_ + spacing_)[IndexOf(direction_)], 1.0f); }

float ReuseGridLayoutGroup::Place() const {
    const Vector2 position = Owner().Rect()->AnchoredPosition();
    // Scrolling on moves the content left (x falls) or up (y rises). Both count as forward: x =
    // -330 with lines of 110 is place 3.
    return (direction_ == Axis::Horizontal ? -position.x : position.y) / LineSize();
}

void ReuseGridLayoutGroup::SetPlace(float place) {
    Vector2 position = Owner().Rect()->AnchoredPosition();
    position[IndexOf(direction_)] = (direction_ == Axis::Horizontal ? -place : place) * LineSize();
    Owner().Rect()->SetAnchoredPosition(position);
}

float ReuseGridLayoutGroup::Reachable(float place) const {
    // If the limits contradict each other, limitMin wins; std::clamp would be undefined then.
    place = std::max(std::min(place, limitMax), limitMin);
    if (loop) return place;
    // The scroll view stops when the last line comes into sight.
    const int axis = IndexOf(direction_);
    const float view = scrollRect ? scrollRect->Viewport().Size()[axis] : cellSize_[axis];
    // A content of 1090 in a view of 400 with lines of 110 can scroll by 690 / 110, or about 6.27
    // lines. A content shorter than the view stays at 0.
    return std::clamp(place, 0.0f, std::max((Owner().Rect()->Size()[axis] - view) / LineSize(), 0.0f));
}

float ReuseGridLayoutGroup::FindClosestChildPos(float currentPos) const {
    return std::round(currentPos / LineSize()) * LineSize();
}

Handle<SceneObject> ReuseGridLayoutGroup::GetCenterObject() const {
    const int place = static_cast<int>(std::round(Place())) * slotsInLine_;
    for (const Slot& slot : slots_)
        if (slot.place == place) return &slot.rect->Owner();
    return nullptr;
}

// ---- Gliding ----

void ReuseGridLayoutGroup::SetStartIndex(int index, float factor, bool anim, Delegate<void(Handle<SceneObject>)> cb,
                                         int minIndex, int maxIndex) {
    limitMin = static_cast<float>(minIndex);
    limitMax = static_cast<float>(maxIndex);
    index = std::min(index, amount);
    // Show() adds this to each place: at 5, place 0 shows item 5. An animated start moves the
    // strip instead, so it needs no shift.
    start_index = anim ? 0 : index;
    if (!anim) return;
    start_cb = std::move(cb);
    GlideTo({Factor * (Place() + static_cast<float>(index)), factor, Glide::Start});
}

void ReuseGridLayoutGroup::GlideTo(Glide glide) {
    if (direction_ == Axis::Vertical) return;  // gliding is only for pages side by side
    if (scrollRect) scrollRect->StopMovement();
    glide.goal = Reachable(glide.goal);
    glide_ = glide;
}

void ReuseGridLayoutGroup::Step(int lines) {
    // A step is ignored while a finger drags the strip or it still snaps to a line after a drag.
    if (!UseCenterOnChild || isDrag || (glide_ && glide_->kind == Glide::Snap)) return;
    const auto way = static_cast<float>(lines);
    // Taps in quick succession add up: the goal is counted from that of the running glide.
    GlideTo({glide_ ? glide_->goal + way : Factor * (std::round(Place()) + way), springback_factor, Glide::Button});
}

void ReuseGridLayoutGroup::GlideToLine(int line) {
    const float goal = Reachable(Factor * static_cast<float>(line));
    if (!glide_ || glide_->goal != goal) SetPlace(std::clamp(Place(), goal - 1, goal + 1));
    GlideTo({goal, springback_factor, Glide::Button});
}

void ReuseGridLayoutGroup::GlideOn() {
    const float place = Lerp(Place(), glide_->goal, glide_->speed * Clock::DeltaTime());
    const bool isThere = std::abs(place - glide_->goal) * LineSize() < kArrived;
    SetPlace(isThere ? glide_->goal : place);
    if (!isThere) return;
    // The callback is deferred because UpdateChildren() fills the slots for the new place only
    // after this. start_cb is emptied before the call, so the callback may start another animated
    // glide with its own callback.
    if (glide_->kind == Glide::Start) CallAfter(0, [this] { std::exchange(start_cb, {})(GetCenterObject()); });
    glide_.reset();
}

void ReuseGridLayoutGroup::OnLateFrame() {
    if (slots_.empty()) return;
    if (glide_)
        GlideOn();
    else if (!isDrag && (Place() < limitMin || Place() > limitMax))
        SetPlace(Reachable(Place()));
    // Comes last, so that the slots match the position set above.
    UpdateChildren();
}

// ---- Dragging ----

void ReuseGridLayoutGroup::OnDragBegin() {
    isDrag = true;
    dragBegin_ = Place();
    glide_.reset();
}

void ReuseGridLayoutGroup::OnDrg(bool left, const Delegate<void(bool)>& cb) const {
    const float beyond = left ? Place() - limitMax : limitMin - Place();
    // The distance beyond the limit is in lines, so the allowance is converted from canvas units.
    if (beyond > kBeyondLimit / LineSize()) cb(false);
}

// Glides to the nearest line. The next line counts as nearest once the finger has moved the content by a sixth of a
// slot.
void ReuseGridLayoutGroup::OnDragEnd(float scroll_x) {
    isDrag = false;
    if (!UseCenterOnChild) return;
    const float third = (Place() < dragBegin_ ? cellSize_.x : -cellSize_.x) / 3;
    GlideTo({-FindClosestChildPos(scroll_x + third) / LineSize(), springback_factor, Glide::Snap});
}

// ---- The slots of the grid ----

void ReuseGridLayoutGroup::UpdateChildren() {
    if (loop != ChangeLoop) ChangeLoopRect();
    const int count = static_cast<int>(slots_.size());
    int line = scrollRect && count >= minAmount ? static_cast<int>(std::floor(Place() + 0.001f)) : 0;
    // Keeps the slots on existing lines at the end: with 10 lines and 4 slots, one per line, the
    // first line is at most 6.
    if (!loop) line = std::clamp(line, 0, std::max(LineCount() - count / slotsInLine_, 0));
    // A place always maps to the same slot, so few are refilled: when 5 slots go from places 0 to
    // 4 on to 1 to 5, only slot 0 changes, for place 5.
    for (int place = line * slotsInLine_; place < line * slotsInLine_ + count; ++place)
        if (Slot& slot = slots_[Wrapped(place, count)]; slot.place != place) Show(slot, place);
}

void ReuseGridLayoutGroup::Show(Slot& slot, int place) {
    slot.place = place;
    const bool hasItem = amount > 0 && (loop || place < amount);
    slot.rect->Owner().SetActive(hasItem);
    if (!hasItem) return;
    const int across = Wrapped(place, slotsInLine_);
    Vector2 cell(static_cast<float>(across));
    cell[IndexOf(direction_)] = static_cast<float>((place - across) / slotsInLine_);
    const Vector2 corner = corner_ + cell * (cellSize_ + spacing_);
    slot.rect->PlaceAtEdge(Axis::Horizontal, corner.x, cellSize_.x);
    slot.rect->PlaceAtEdge(Axis::Vertical, corner.y, cellSize_.y);
    // In a loop, places run past the items: with 8 items and no shift, place 9 shows item 1.
    updateChildrenCallback(Wrapped(place + start_index, amount), &slot.rect->Owner());
}
