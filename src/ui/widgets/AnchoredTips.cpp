#include "ui/widgets/AnchoredTips.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Button.h"
#include "ui/windows/SafeAreaInsets.h"

BIND(AnchoredTips, InfoTransform, arrowTransform)

namespace {

constexpr float kArrow = 22;     // how far it reaches out of the panel
constexpr float kCorner = 40;    // of the panel, where no arrow goes
constexpr float kMargin = 16;    // to the edges of the screen
constexpr float kWidest = 0.7f;  // of the screen, for long texts

Rect AreaIn(const UIRect& element, const UIRect& space) {
    const auto corners = element.WorldCorners();
    const Vector3 min = space.Owner().PointToLocal(corners[0]), max = space.Owner().PointToLocal(corners[2]);
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// What can be seen of the whole screen, beside the notch.
Rect RoomIn(const UIRect& screen) {
    const SafeAreaInsets notch = SafeAreaInsets::Current();
    const float unit = 1 / screen.GetCanvas()->ScaleFactor();
    const Rect all = screen.LocalRect();
    const Vector2 from(notch.left * unit + kMargin, notch.bottom * unit + kMargin);
    const Vector2 to(notch.right * unit + kMargin, notch.top * unit + kMargin);
    return {all.x + from.x, all.y + from.y, all.width - from.x - to.x, all.height - from.y - to.y};
}

// Below the lower bound nothing goes, even when there is too little room.
float Within(float value, float from, float to) { return std::max(std::min(value, to), from); }

}  // namespace

void AnchoredTips::PointAt(Handle<UIRect> element) {
    element_ = std::move(element);
    Place();
}

void AnchoredTips::Place() {
    const UIRect& screen = *Owner().Rect();
    const Rect target = AreaIn(*element_, screen), room = RoomIn(screen);
    Layout::Rebuild(*InfoTransform);
    if (InfoTransform->Height() > room.height / 2) {
        InfoTransform->SetWidth(room.width * kWidest);
        Layout::Rebuild(*InfoTransform);
    }
    // Below what stands in the upper half of the screen, and above the rest.
    const bool isBelow = target.Center().y > screen.LocalRect().Center().y;
    const Vector2 size = InfoTransform->Size();
    const float left = Within(target.Center().x - size.x / 2, room.x, room.Right() - size.x);
    const float bottom =
        Within(isBelow ? target.y - kArrow - size.y : target.Top() + kArrow, room.y, room.Top() - size.y);
    InfoTransform->Owner().SetLocalPosition(Vector3(Vector2(left, bottom) + size * InfoTransform->Pivot(), 0));
    const float arrow = Within(target.Center().x, left + kCorner, left + size.x - kCorner);
    arrowTransform->Owner().SetLocalPosition({arrow, isBelow ? bottom + size.y : bottom, 0});
}

void AnchoredTips::OnPointerUp(const PointerEvent& event) {
    const Handle<UIRect> hole = clickEvent(event.position);
    CloseImmediate(true);
    if (const auto button = hole ? hole->GetComponent<Button>() : nullptr) button->Click();
}
