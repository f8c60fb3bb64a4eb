/*
 * Shifts its element by the insets of the flagged edges. Opposite edges subtract: left 40 and
 * right 10, both flagged, give x = -30.
 */
#include "ui/windows/CityUIAdaptationForSafeArea.h"

#include "ui/windows/SafeAreaInsets.h"

BIND(CityUIAdaptationForSafeArea, left, right, top, bottom)

void CityUIAdaptationForSafeArea::Adaptate() {
    // The shift adds to the present position, so a repeated call would move the element further.
    if (std::exchange(isDone, true)) return;
    const SafeAreaInsets insets = SafeAreaInsets::Current();
    const Vector2 way((right ? insets.right : 0) - (left ? insets.left : 0),
                      (top ? insets.top : 0) - (bottom ? insets.bottom : 0));
    UIRect& rect = *Handle(Owner().Rect());
    rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
}
