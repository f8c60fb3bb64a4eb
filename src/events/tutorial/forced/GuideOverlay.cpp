/*
 * Passes touches on a full-screen overlay on to the controls that the step allows. A press stores
 * the area under the first finger in ActionTransform, and lifting that finger leads to
 * ClickAction, which operates the control and then calls the derived class's Tapped. The other
 * methods register click areas in maskManager and place the pointer through guideManager. Both
 * managers and trigger must be set before touches arrive. stepsEnded_ serves as the number of the
 * current step, by which delayed work notices that its step is over.
 */
#include "events/tutorial/forced/GuideOverlay.h"

#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(GuideOverlay, maskManager, trigger)

Vector3 GuideOverlay::TransformUiPosition(Vector3 position, bool toLocal) {
    const auto root = UIManager::GetGuideRoot();
    return toLocal ? root->PointToLocal(position)
                   : root->PointToWorld(Vector3(GuideManager::TransformUIPosition(position), 0));
}

// ---- Touches of the click areas

void GuideOverlay::ListenToTouches() {
    // Removing each handler first keeps it registered once, however often this is called.
    // Registered twice, ClickUp would find ActionTransform already emptied the second time and
    // treat the tap as a miss.
    trigger->onPointerDown.Remove(this, &GuideOverlay::Click);
    trigger->onPointerDown.Add(this, &GuideOverlay::Click);
    trigger->onPointerUp.Remove(this, &GuideOverlay::ClickUp);
    trigger->onPointerUp.Add(this, &GuideOverlay::ClickUp);
}

// If a finger goes down in this frame, stores the click area under it in ActionTransform, or nothing if it is outside
// all areas.
void GuideOverlay::Click() {
    const auto touches = Input::Current().Touches();
    if (touches.empty() || touches[0].phase != TouchPhase::Began) return;
    const auto areas = maskManager->LiveAreas();
    const auto touched = std::ranges::find_if(areas, [&](const Handle<UIRect>& area) {
        return area->Owner().IsActiveInScene() && area->ContainsScreenPoint(touches[0].position);
    });
    ActionTransform = touched != areas.end() ? *touched : nullptr;
}

bool GuideOverlay::HasLifted() {
    const auto touches = Input::Current().Touches();
    return !touches.empty() && touches[0].phase == TouchPhase::Ended;
}

// Only the place where the finger went down decides what is operated. Lifting it elsewhere still
// triggers the stored area.
void GuideOverlay::ClickUp() {
    if (HasLifted()) ClickAction();
}

void GuideOverlay::ClickAction() {
    // Emptied at once, so that a later tap can't operate this area again.
    const auto area = std::exchange(ActionTransform, nullptr);
    if (!area) return NullAction();
    // A toggle that is already on would not change by being set on again, so its change is raised
    // directly and its listeners still respond.
    if (const auto button = area->GetComponent<Button>())
        button->Click();
    else if (const auto toggle = area->GetComponent<Toggle>())
        toggle->IsOn() ? toggle->RaiseChange(true) : toggle->SetOn(true);
    // Cleared before Tapped, so that areas added in there for a next step are kept.
    maskManager->ClearAllClickArea();
    Tapped();
    AudioManager::AnswerTouch(AudioManager::BtnNormalSound);
    guideManager->CheckMaskHight();
}

void GuideOverlay::OnBackKey() {
    const auto areas = maskManager->LiveAreas();
    const auto back = std::ranges::find_if(areas, [](const Handle<UIRect>& area) { return area->Name() == "backBtn"; });
    ActionTransform = back != areas.end() ? *back : nullptr;
    ClickAction();
}

// Called when a touch has missed all click areas: highlights the first of them. The pointer's invisible AnotherButton
// is only highlighted if it is the only area.
void GuideOverlay::NullAction() {
    const auto areas = maskManager->LiveAreas();
    if (areas.empty()) return guideManager->CheckMaskHight();
    const bool isProxyFirst =
        areas.size() > 1 && areas[0]->Name() == guideManager->GetGuideTextDesc()->AnotherButton->Name();
    const UIRect& area = *areas[isProxyFirst ? 1 : 0];
    const auto corners = area.WorldCorners();
    // Corners 0 and 2 lie diagonally opposite, so their difference is the size: (2, 5) and (10, 1)
    // give (8, -4), and abs makes that (8, 4).
    ShowHighlight(OvrenUtils::GetCenterPosition(area), glm::abs(Vector2(corners[2] - corners[0])));
}

void GuideOverlay::ShowHighlight(Vector3 position, Vector2 size) { guideManager->CheckMaskHight(position, size); }

// ---- The pointer, with the texts of the step

void GuideOverlay::AddClickArea(const Handle<SceneObject>& area) {
    if (area->Rect()) maskManager->AddClickArea(area->Rect());
}

void GuideOverlay::InitUiEffect(const Handle<SceneObject>& parent, bool isWorldPosition) {
    guideManager->InitUiEffect(guide, parent, isWorldPosition);
}

void GuideOverlay::InitEffect(const Handle<SceneObject>& transform) {
    InitUiEffect(nullptr, false);
    guideManager->SetPosition(transform);
}

void GuideOverlay::InitUIEffect(Vector3 position) {
    InitUiEffect(nullptr, false);
    guideManager->SetPosition(position, /*isLocal=*/false, /*isUseTween=*/false);
}

// The handles are taken by value because the routine goes on after its caller has returned.
Routine GuideOverlay::InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> parent, double delay) {
    const int step = stepsEnded_;
    co_await RealSeconds(delay);
    // During the wait the step may have ended or the target may have been destroyed. Adding the
    // area then would let the player tap a control that the new step doesn't allow.
    if (step != stepsEnded_ || !posArea) co_return;
    AddClickArea(posArea);
    InitUiEffect(parent, false);
    guideManager->SetPosition(posArea);
}

Routine GuideOverlay::InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> clickTran,
                                   Handle<SceneObject> parent, double delay) {
    const int step = stepsEnded_;
    co_await RealSeconds(delay);
    if (step != stepsEnded_ || !posArea || !clickTran) co_return;
    AddClickArea(clickTran);
    InitUiEffect(parent, false);
    guideManager->SetPosition(posArea);
}

Routine GuideOverlay::InitUIEffect(Vector3 pos0, Handle<SceneObject> pos, Handle<SceneObject> parent, double delay) {
    const int step = stepsEnded_;
    co_await RealSeconds(delay);
    if (step != stepsEnded_ || !pos) co_return;
    AddClickArea(pos);
    InitUiEffect(parent, false);
    guideManager->SetPosition(pos0, /*isLocal=*/true, /*isUseTween=*/false);
}

void GuideOverlay::OfferTapAt(Vector3 scenePosition) {
    InitUIEffect(TransformUiPosition(scenePosition));
    const auto pointer = guideManager->GetGuideTextDesc();
    pointer->UseUiButton();
    AddClickArea(&pointer->EventButton->Owner());
}

// Example: wrapped while stepsEnded_ is 4, the action is dropped if EndStep has made it 5 before
// the call. The handle covers the case that the overlay itself has been destroyed by then.
std::function<void()> GuideOverlay::InThisStep(std::function<void()> action) {
    return [self = Handle(this), step = stepsEnded_, action] {
        if (self && self->stepsEnded_ == step) action();
    };
}
