#include "ui/widgets/NestedScrollRect.h"

#include "core/extensions/CommonExtensions.h"
#include "engine/canvas/Image.h"
#include "engine/controls/ScrollView.h"
#include "ui/widgets/SliderControl.h"

BIND(NestedScrollRect, anotherScrollRect, ObjNeedHide)

static constexpr float kShortestSwipe = 0.3f;

void NestedScrollRect::OnCreate() {
    pages_ = GetComponentInParents<SliderControl>();
    if (!anotherScrollRect) anotherScrollRect = CommonExtensions::GetComponentInParent<ScrollView>(&Owner());
}

void NestedScrollRect::SetRaycastActive(bool on) {
    GetComponent<Image>()->SetCatchesTouches(on);
    CommonExtensions::SetActiveOnce(ObjNeedHide, on);
}

void NestedScrollRect::OnBeginDrag(const PointerEvent& event) {
    dragBegin_ = event.position.x;
    onSwipe();
    anotherScrollRect->OnBeginDrag(event);
}

void NestedScrollRect::OnDrag(const PointerEvent& event) {
    if (std::abs(event.delta.x) <= std::abs(event.delta.y)) return;
    pages_->ShowRectMask(true);
    anotherScrollRect->OnDrag(event);
}

void NestedScrollRect::OnEndDrag(const PointerEvent& event) {
    anotherScrollRect->OnEndDrag(event);
    const float way = event.position.x - dragBegin_;
    if (std::abs(way) > kShortestSwipe) pages_->TogglesChange(way < 0 ? 1 : 0);
}
