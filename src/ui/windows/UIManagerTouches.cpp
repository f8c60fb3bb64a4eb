/*
 * Switches touches for all windows on and off through one group on the main canvas, and answers
 * whether a touch hits the UI. A timed block only stores a deadline; OnFrame compares it with the
 * game time and lifts the block.
 */
#include "core/OvrenDebug.h"
#include "engine/canvas/Canvas.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "ui/windows/UIManager.h"

void UIManager::IgnoreRaycaster(bool isOn) {
    const auto canvas = GetCanvas();
    if (!canvas) return OvrenDebug::LogError("Canvas 不存在");
    // This group also decides about the windows' inner canvases, because they lie below this one.
    canvas->Owner().GetOrAddComponent<CanvasGroup>()->SetCatchesTouches(isOn);
}

void UIManager::IgnoreUIRaycaster(bool isIgnored, float seconds) {
    IgnoreRaycaster(!isIgnored);
    // A new call replaces the deadline, even by an earlier one. Blocked at game time 10 for 1
    // second, windows take touches again in the first frame at 11 or later.
    Instance()->ignoredUntil_ = isIgnored ? std::optional(Clock::GameTime() + seconds) : std::nullopt;
}

void UIManager::OnFrame() {
    const auto touches = Input::Current().Touches();
    if (!touches.empty() && touches.front().phase == TouchPhase::Began)
        buttonClickPosition = Vector3(touches.front().position, 0);
    if (ignoredUntil_ && *ignoredUntil_ <= Clock::GameTime()) IgnoreUIRaycaster(false);
}

bool UIManager::IsPointerOverUIObject() { return TouchRouter::Current().IsOverUI(); }
bool UIManager::CheckGuiRaycastObjects() { return TouchRouter::Current().IsOverUI(); }
bool UIManager::IsPointerOverUIObject(Canvas& canvas, Vector2 screenPoint) {
    return !canvas.OwnGraphicsAt(screenPoint).empty();
}
