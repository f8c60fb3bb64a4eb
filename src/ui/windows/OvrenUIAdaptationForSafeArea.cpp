/*
 * Converts the screen insets of the chosen sides to canvas units and enlarges its element by them.
 * The first adaptation happens in OnStart, or earlier if an animation asks for it. Each
 * SafeHeightRefresh message then repeats it.
 */
#include "ui/windows/OvrenUIAdaptationForSafeArea.h"

#include "core/AppState.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/Canvas.h"
#include "ui/windows/SafeAreaInsets.h"
#include "ui/windows/UIManager.h"

BIND(OvrenUIAdaptationForSafeArea, left, right, top, bottom)

void OvrenUIAdaptationForSafeArea::OnStart() {
    Adaptate();
    OvrenEventManager::RegisterMessage(EventName::SafeHeightRefresh, this, &OvrenUIAdaptationForSafeArea::Ratio);
}

void OvrenUIAdaptationForSafeArea::Adaptate() {
    if (!std::exchange(isDone, true)) Ratio();
}

void OvrenUIAdaptationForSafeArea::Ratio() {
    const auto canvas = UIManager::GetCanvas();
    const float scale = std::min(canvas ? canvas->ScaleFactor() : 1, 1.0f);
    const SafeAreaInsets insets = SafeAreaInsets::Current();
    const float l = left ? insets.left / scale : 0, r = right ? insets.right / scale : 0;
    const float t = top ? insets.top / scale : 0, b = bottom ? insets.bottom / scale : 0;

    UIRect& rect = *Handle(Owner().Rect());
    // With pivot 0.5, l = 60, r = 0 and no safeOffset, the element grows by 60 and moves by -30:
    // its left edge goes out by 60, and its right edge stays.
    const Vector2 move = Vector2(r - l, t - b) * rect.Pivot();
    const Vector2 growth(2 * AppState::safeOffset / scale + l + r, t + b);
    rect.SetAnchoredPosition(rect.AnchoredPosition() - moved_ + move);
    rect.SetSizeDelta(rect.SizeDelta() - grown_ + growth);
    moved_ = move;
    grown_ = growth;
}
