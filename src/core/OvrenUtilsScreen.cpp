#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "ui/UIManager.h"

void OvrenUtils::SetTouchAnything(bool isOn) { UIManager::IgnoreRaycaster(isOn); }
void OvrenUtils::SetTouchMulti(bool isOn) { Input::Current().isMultiTouch = isOn; }

Vector3 OvrenUtils::GetTipRewardTargetPosition(int flyType) {
    const UIManager& manager = *UIManager::Instance();
    const Vector3 places[] = {manager.BagPosition,        manager.EnergyPosition,  manager.MetalPosition,
                              manager.AdamantiumPosition, manager.PsychicPosition, manager.MoneyPosition,
                              manager.PlayerPosition,     manager.VipPosition,     manager.BoxPosition};
    const auto place = static_cast<size_t>(flyType - 1);
    return place < std::size(places) ? places[place] : Vector3(0);
}

Rect OvrenUtils::ScreenSafeArea() {
    const float notch = Screen::SafeArea().x;
    return {notch, 0, Screen::Size().x - 2 * notch, Screen::Size().y};
}
