/*
 * Turns touches into a part from 0 to 1 and shows that part by moving the anchors of handle and
 * fill. Follow converts a finger's place into a part and hands it to the derived class through
 * SetPart; ShowPart goes the other way. A press on the handle sets grip_, which later drags use to
 * keep the handle at the same point under the finger.
 */
#include "engine/controls/SlidingControl.h"

#include "engine/canvas/Image.h"
#include "engine/controls/ScrollView.h"

namespace engine {

BIND(SlidingControl, direction_, handle_, fill_)

namespace {

void SetAnchors(UIRect& rect, Axis axis, double begin, double end) {
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    const int i = static_cast<int>(axis);
    min[i] = static_cast<float>(begin);
    max[i] = static_cast<float>(end);
    rect.SetAnchors(min, max);
}

}  // namespace

void SlidingControl::SetDirection(Direction direction) {
    direction_ = direction;
    ShowPart();
}

void SlidingControl::OnCreate() {
    if (!handle_) disabledColor_ = Color();
    Control::OnCreate();
    ShowPart();
}

void SlidingControl::ShowPart() {
    const double share = HandleShare(), part = IsReversed() ? 1 - Part() : Part();
    // The handle's beginning covers only the room that the handle leaves free. With a share of
    // 0.2, part 0.5 places it from 0.4 to 0.6, and part 1 from 0.8 to 1.
    const double begin = part * (1 - share);
    if (handle_) SetAnchors(*handle_, GetAxis(), begin, begin + share);
    if (!fill_) return;
    const auto image = fill_->GetComponent<Image>();
    if (image && image->GetType() == Image::Type::Filled)
        image->SetFillAmount(static_cast<float>(Part()));
    else
        SetAnchors(*fill_, GetAxis(), IsReversed() ? part : 0, IsReversed() ? 1 : part);
}

const UIRect& SlidingControl::Line() const {
    const Handle<SceneObject> parent = handle_ ? handle_->Owner().Parent() : nullptr;
    return parent && parent->Rect() ? *parent->Rect() : *Owner().Rect();
}

float SlidingControl::AlongLine(Vector2 screenPoint) const {
    const Rect area = Line().LocalRect();
    const Vector2 point = Line().ScreenToLocal(screenPoint).value_or(area.Center());
    return GetAxis() == Axis::Horizontal ? point.x - area.x : point.y - area.y;
}

void SlidingControl::OnInitializePotentialDrag(const PointerEvent& event) {
    grip_.reset();
    // Ignores a press that wasn't for this control, for example because it only stopped a gliding list.
    if (event.pressed != &Owner()) return;
    if (event.target->IsInside(handle_->Owner()))
        grip_ = AlongLine(event.position) - AlongLine(handle_->LocalToScreen(handle_->LocalRect().Center()));
    // Inside a list the press may be the start of scrolling, so the value waits for a drag or for
    // OnPointerClick.
    if (!IsInList()) Follow(event);
}

void SlidingControl::OnPointerClick(const PointerEvent& event) {
    if (!grip_ && IsInList()) Follow(event);
}

bool SlidingControl::IsInList() const { return bool(GetComponentInParents<ScrollView>()); }

bool SlidingControl::DragsAlong(Vector2 way) const {
    return grip_ || (GetAxis() == Axis::Horizontal) == (std::abs(way.x) >= std::abs(way.y));
}

void SlidingControl::OnDrag(const PointerEvent& event) { Follow(event); }

void SlidingControl::Follow(const PointerEvent& event) {
    const float length = GetAxis() == Axis::Horizontal ? Line().Width() : Line().Height();
    const float handle = length * HandleShare(), room = length - handle;
    if (!IsUsable() || room <= 0) return;
    // Reverses ShowPart: on a line of 100 with a handle of 20, a finger at 50 without grip gives
    // (50 - 10) / 80 = 0.5.
    const float part = std::clamp((AlongLine(event.position) - grip_.value_or(0) - handle / 2) / room, 0.0f, 1.0f);
    SetPart(IsReversed() ? 1 - part : part);
}

}  // namespace engine
