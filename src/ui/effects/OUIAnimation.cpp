#include "ui/effects/OUIAnimation.h"

BIND(OUIAnimation, easeType, time)
BIND(OUIAnimationFade, canvasGroup)
BIND(OUIAnimationMove, offsetXValue, offsetYValue)
BIND(OUIAnimationMoveBack, offsetXValue, offsetYValue, toPosition)
BIND(OUIAnimationScale, FromSize, ToSize, CompleteEnterEvent, CompleteExitEvent)
BIND(OUIAnimationScaleMove, fromPosition)
BIND(OUIAnimationRotation, fromXRotation, fromYRoation)
BIND(OUIAnimationWithScrollView, canvasGroup, offsetXValue, offsetYValue)
BIND(OUIAnimationWithScrollViewScale, canvasGroup, fromScale, scaleTime)
BIND(OUIAnimationWithTabs, TabsObj)
BIND(OUIAnimationMenuWithFixedTabs, ContentObj, ContentObjOffset, ContentEaseType, TabsObj, TabsEaseType)

namespace {

// Moves the object aside by the offset, and lets it slide back to where it was. Completes the previous slide first,
// because otherwise the object would stay where that slide was interrupted.
void SlideIn(Tweener& slide, SceneObject& object, float offsetX, float offsetY, float time, Ease ease) {
    slide.Complete();
    const Vector3 end = object.LocalPosition();
    object.SetLocalPosition({end.x + offsetX, end.y + offsetY, 0});
    slide = Tweener::MoveLocal(&object, end, time);
    slide.SetEase(ease);
}

// Drops the tabs into place. Each tab falls from higher up than the previous one, and arrives later.
void DropTabs(const std::vector<Handle<SceneObject>>& tabs, float time, Ease ease) {
    const auto count = static_cast<float>(tabs.size());
    for (float number = 1; const Handle<SceneObject>& tab : tabs) {
        const Vector3 end = tab->LocalPosition();
        tab->SetLocalPosition(end + Vector3(0, Handle(tab->Rect())->Height() * number, 0));
        Tweener::MoveLocal(tab, end, time / count * number).SetEase(ease);
        ++number;
    }
}

}  // namespace

CanvasGroup& OUIAnimationFade::Group() {
    if (!canvasGroup) canvasGroup = Owner().GetOrAddComponent<CanvasGroup>();
    return *canvasGroup;
}

void OUIAnimationFade::OnPlayEnter(float) {
    Group().SetAlpha(0);
    FadeTo(1);
}

void OUIAnimationFade::OnPlayExit() {
    FadeTo(0);
    mTween.OnComplete(this, [this] { callbackHandle(); });
}

// Fades to this opacity. Stops a fade that is still running, because otherwise an element that returns while it fades
// out would end up invisible.
void OUIAnimationFade::FadeTo(float alpha) {
    mTween.Kill();
    mTween = Tweener::Fade(&Group(), alpha, time);
    mTween.SetEase(easeType).SetRealTime();
}

void OUIAnimationMove::OnPlayEnter(float) { SlideIn(mTween, Owner(), offsetXValue, offsetYValue, time, easeType); }

void OUIAnimationMoveBack::OnPlayEnter(float waitTimes) { Slide(Outside(), toPosition, waitTimes); }
void OUIAnimationMoveBack::OnPlayExit() { Slide(toPosition, Outside(), 0); }

// Stops the previous slide first: if it still waits, it would bring back an element that has left meanwhile.
void OUIAnimationMoveBack::Slide(Vector3 from, Vector3 to, float waitTimes) {
    mTween.Kill();
    Owner().SetLocalPosition(from);
    mTween = Tweener::MoveLocal(&Owner(), to, time);
    mTween.SetEase(easeType).SetDelay(waitTimes);
}

void OUIAnimationScale::OnPlayEnter(float) { ScaleTo(ToSize, CompleteEnterEvent); }
void OUIAnimationScale::OnPlayExit() { ScaleTo(FromSize, CompleteExitEvent); }

void OUIAnimationScale::ScaleTo(float size, const BoundCalls& whenDone) {
    mTween.Kill();
    mTween = Tweener::Scale(&Owner(), size, time);
    mTween.SetEase(easeType).SetRealTime().OnComplete(this, [this, &whenDone] { RunCalls(whenDone, *this); });
}

void OUIAnimationScaleMove::OnPlayEnter(float) {
    const Vector3 end = Owner().Position();
    Owner().SetLocalScale(Vector3(0));
    Owner().SetPosition(fromPosition);
    Tweener::Scale(&Owner(), 1, time).SetEase(easeType);
    Tweener::Move(&Owner(), end, time).SetEase(easeType);
}

void OUIAnimationScaleMove::OnPlayExit() {
    Tweener::Scale(&Owner(), 0, time).SetEase(easeType);
    Tweener::Move(&Owner(), fromPosition, time).SetEase(easeType);
}

void OUIAnimationRotation::OnPlayEnter(float) {
    const Quaternion end = Owner().LocalRotation();
    Owner().SetLocalAngles({fromXRotation, fromYRoation, 0});
    Tweener::RotateLocal(&Owner(), end, time);
}

void OUIAnimationWithScrollView::OnPlayEnter(float) {
    Tweener::Fade(canvasGroup, 1, time);
    SlideIn(mTween, Owner(), offsetXValue, offsetYValue, time, easeType);
}

void OUIAnimationWithScrollViewScale::OnPlayEnter(float waitTimes) {
    if (!IsEnabled()) return;
    canvasGroup->SetAlpha(0);
    Owner().SetLocalScale(Vector3(fromScale));
    Tweener::Fade(canvasGroup, 1, scaleTime).SetDelay(waitTimes);
    Tweener::Scale(&Owner(), 1, scaleTime).SetDelay(waitTimes);
}

void OUIAnimationWithTabs::OnPlayEnter(float) { DropTabs(TabsObj, time, easeType); }

void OUIAnimationMenuWithFixedTabs::OnPlayEnter(float) {
    Handle(ContentObj->Rect())->SetAnchoredPosition({ContentObjOffset, 0});
    Tweener::MoveLocal(ContentObj, Vector3(0), time).SetEase(ContentEaseType);
    DropTabs(TabsObj, time, TabsEaseType);
}
