/*
 * Derives the insets from the safe area, whose y counts from the bottom edge.
 */
#include "ui/windows/SafeAreaInsets.h"

#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"

SafeAreaInsets SafeAreaInsets::Current() {
    const Rect area = OvrenUtils::ScreenSafeArea();
    return {area.x, Screen::Size().x - area.Right(), Screen::Size().y - area.Top(), area.y};
}
