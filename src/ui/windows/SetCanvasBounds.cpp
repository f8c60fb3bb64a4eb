/*
 * Anchors its panels to the screen's safe area, narrowed by safeOffset on the left and right.
 * Ratio runs at creation, after a resize and at each SafeHeightRefresh, and goes on to
 * ApplySafeArea only if the area has changed.
 */
#include "ui/windows/SetCanvasBounds.h"

#include "core/AppState.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"

BIND(SetCanvasBounds, panels)

void SetCanvasBounds::OnCreate() {
    Ratio();
    Screen::OnResized().Add(this, &SetCanvasBounds::Ratio);
    OvrenEventManager::RegisterMessage(EventName::SafeHeightRefresh, this, &SetCanvasBounds::Ratio);
}

void SetCanvasBounds::Ratio() {
    if (panels.empty()) return;
    Rect area = OvrenUtils::ScreenSafeArea();
    area.x += AppState::safeOffset;
    area.width -= 2 * AppState::safeOffset;
    if (area == lastSafeArea) return;
    OvrenDebug::Log(fmt::format("SafeArea x:{}, y{}, width:{}, height:{}", area.x, area.y, area.width, area.height));
    ApplySafeArea(area);
}

void SetCanvasBounds::ApplySafeArea(const Rect& area) {
    const Vector2 screen = Screen::Size();
    for (const auto& panel : panels) {
        if (!panel) continue;
        // Anchors are fractions of the screen: an area from x = 100 to 1900 on a screen 2000
        // pixels wide gives 0.05 and 0.95.
        panel->SetAnchors(Vector2(area.x, area.y) / screen, Vector2(area.Right(), area.Top()) / screen);
        panel->SetOffsets({0, 0}, {0, 0});
    }
    lastSafeArea = area;
}
