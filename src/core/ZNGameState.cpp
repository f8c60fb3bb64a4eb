#include "core/ZNGameState.h"

#include "core/AppState.h"
#include "core/EntityTouchController.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Screen.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"

BIND(ZNGameState)

// ---- Touches ----

bool ZNGameState::HandleGesture(const ZNGestureEvent& gesture) {
    if (!PassesTapTest(gesture) || !TouchEnable()) return false;
    // The scene gets drags and pinches even if the finger is over a bubble or button, and also the end of every
    // gesture, because a camera has to know it.
    const bool goesOn = gesture.Is<ZNDragEvent>() || gesture.Is<ZNPinchEvent>() || gesture.Phase == GesturePhase::End;
    if (!goesOn && TouchRouter::Current().IsOverUI()) return false;
    if (!camera_ || camera_ != Camera::Main()) ActiveTouch();
    const auto listeners = _listenerDict;  // a copy, because a listener may change the scene
    for (const auto& [type, listener] : listeners) {
        if (!listener) ActiveTouch();
        if (listener && listener->HandleGesture(gesture)) return true;
    }
    return false;
}

// Returns whether the gesture may reach the scene. A tap may only if its finger has come down on the scene and the
// press had an effect. This function has to see all gestures, even while the scene is blocked.
bool ZNGameState::PassesTapTest(const ZNGestureEvent& gesture) {
    const TouchRouter& touches = TouchRouter::Current();
    // If the finger came down while all touches were held, no gesture has reported it. The router has ignored it.
    if (gesture.Is<ZNTapEvent>()) return std::exchange(_is3DTouchDown, false) && !touches.WasIgnored();
    if (!gesture.Is<ZNFingerDownEvent>()) return !gesture.Is<ZNFingerUpEvent>() || _is3DTouchDown;
    _is3DTouchDown = TouchEnable() && !touches.IsOverUI() && !touches.WasIgnored();
    return !TapHold::IsAt(gesture.Position);
}

void ZNGameState::SetTouchEnable(bool isOn) { isOn ? hold_.reset() : void(hold_.emplace(TouchHold::Of::Scene)); }

void ZNGameState::ActiveTouch() {
    _listenerDict.clear();
    if (const auto& things = EntityTouchController::Instance()) _listenerDict[eTouchType::Entity] = things;
    camera_ = Camera::Main();
    if (!camera_) return;
    for (const auto& listener : camera_->Owner().GetComponents<IGestureListener>())
        _listenerDict.try_emplace(listener->TouchType(), listener);
}

void ZNGameState::AddListener(const Handle<IGestureListener>& listener) {
    if (std::ranges::find(_orderedListeners, listener) == _orderedListeners.end())
        _orderedListeners.push_back(listener);
}

void ZNGameState::RemoveListener(const Handle<IGestureListener>& listener) { std::erase(_orderedListeners, listener); }

// ---- Quality ----

void ZNGameState::SetGameQuality(bool applyAll) {
    static constexpr int shaderDetails[] = {100, 100, 150, 300, 300};
    const int level = PlayerPreferenceData::GetImageQuality.Get();
    if (level < 0 || level >= static_cast<int>(std::size(shaderDetails))) return;
    if (applyAll) {
        Quality::SetLevel(level);
        Shader::SetMaximumDetail(shaderDetails[level]);
    }
    if (static_cast<ChangeImageQuality>(level) <= ChangeImageQuality::Level1)
        AppState::setDesignContentScale(1280, 720);
    else
        AppState::setDesignContentScale(Screen::Width(), Screen::Height());
}
