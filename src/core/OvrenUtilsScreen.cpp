#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "ui/UIManager.h"

void OvrenUtils::SetTouchAnything(bool isOn) { UIManager::IgnoreRaycaster(isOn); }
void OvrenUtils::SetTouchMulti(bool isOn) { Input::Current().isMultiTouch = isOn; }

Rect OvrenUtils::ScreenSafeArea() {
    const float notch = Screen::SafeArea().x;
    return {notch, 0, Screen::Size().x - 2 * notch, Screen::Size().y};
}
