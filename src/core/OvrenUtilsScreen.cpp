/*
 * Switches touch input, finds points on the screen and trims the drawing area. Nothing is stored
 * here: each call reads or changes the UI manager, input or screen directly. SetTouchAnything
 * skips the input system and the game state while they have no instance.
 */
#include "core/InputSystem.h"
#include "core/OvrenUtils.h"
#include "core/ZNGameState.h"
#include "engine/canvas/UIRect.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "ui/UIManager.h"

void OvrenUtils::SetTouchAnything(bool isOn) {
    UIManager::IgnoreRaycaster(isOn);
    if (const auto& input = InputSystem::Instance()) input->Owner().SetActive(isOn);
    if (const auto& state = ZNGameState::Instance()) state->SetTouchEnable(isOn);
}

void OvrenUtils::SetTouchMulti(bool isOn) { Input::Current().isMultiTouch = isOn; }

Vector3 OvrenUtils::GetTipRewardTargetPosition(int flyType) {
    const UIManager& manager = *UIManager::Instance();
    const Vector3 places[] = {manager.BagPosition,        manager.EnergyPosition,  manager.MetalPosition,
                              manager.AdamantiumPosition, manager.PsychicPosition, manager.MoneyPosition,
                              manager.PlayerPosition,     manager.VipPosition,     manager.BoxPosition};
    // Type 1 is the first place. Type 0 gives -1, which becomes the largest size_t, so the one
    // comparison below rejects values that are too small as well as too large.
    const auto place = static_cast<size_t>(flyType - 1);
    return place < std::size(places) ? places[place] : Vector3(0);
}

Vector3 OvrenUtils::GetCenterPosition(const UIRect& rect) {
    const auto corners = rect.WorldCorners();
    // Corners 0 and 2 are opposite each other, so their mean is the middle.
    return (corners[0] + corners[2]) / 2.0f;
}

Rect OvrenUtils::ScreenSafeArea() {
    const float notch = Screen::SafeArea().x;
    // The left inset is taken off both sides to keep the area centred: 100 of 2400 leaves 2200,
    // starting at 100.
    return {notch, 0, Screen::Size().x - 2 * notch, Screen::Size().y};
}
