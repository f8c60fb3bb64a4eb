/*
 * Splits the touches on a page between the SliderControl above it and the scroll view around it:
 * presses go to the first, drags to the second. When a drag ends, its whole path decides whether
 * the page turns or settles back.
 */
#include "ui/widgets/NestedScrollRect.h"

#include "core/extensions/CommonExtensions.h"
#include "engine/controls/ScrollView.h"
#include "engine/input/Input.h"
#include "ui/widgets/SliderControl.h"

BIND(NestedScrollRect, anotherScrollRect, ObjNeedHide)

void NestedScrollRect::OnCreate() {
    pages_ = GetComponentInParents<SliderControl>();
    if (!anotherScrollRect) anotherScrollRect = CommonExtensions::GetComponentInParent<ScrollView>(&Owner());
}

void NestedScrollRect::SetRaycastActive(bool on) {
    GetComponent<Image>()->SetCatchesTouches(on);
    CommonExtensions::SetActiveOnce(ObjNeedHide, on);
}

void NestedScrollRect::OnPointerDown(const PointerEvent&) { pages_->OnPointerDown(); }
void NestedScrollRect::OnPointerUp(const PointerEvent&) { pages_->OnPointerUp(); }

void NestedScrollRect::OnBeginDrag(const PointerEvent& event) {
    onSwipe();
    anotherScrollRect->OnBeginDrag(event);
}

void NestedScrollRect::OnDrag(const PointerEvent& event) {
    // Steps that are mainly vertical, or exactly diagonal, are dropped, so the scroll view doesn't
    // move for them.
    if (std::abs(event.delta.x) <= std::abs(event.delta.y)) return;
    pages_->ShowRectMask(true);
    anotherScrollRect->OnDrag(event);
}

void NestedScrollRect::OnEndDrag(const PointerEvent& event) {
    anotherScrollRect->OnEndDrag(event);
    const Vector2 way = event.position - event.pressPosition;
    // A swipe must be longer than FarthestRoll() and more horizontal than vertical.
    if (std::abs(way.x) > std::max(std::abs(way.y), FarthestRoll()))
        pages_->TogglesChange(way.x < 0 ? 1 : 0);
    else
        pages_->OnPointerUp();  // glides to the nearer page
}
