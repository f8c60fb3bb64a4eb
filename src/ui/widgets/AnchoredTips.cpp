#include "ui/widgets/AnchoredTips.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Button.h"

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

// The window keeps clear of the notch already.
Rect RoomIn(const UIRect& screen) {
    const Rect all = screen.LocalRect();
    return {all.x + kMargin, all.y + kMargin, all.width - 2 * kMargin, all.height - 2 * kMargin};
}

// Below the lower bound nothing goes, even when there is too little room.
float Within(float value, float from, float to) { return std::max(std::min(value, to), from); }

}  // namespace

void AnchoredTips::PointAt(Handle<UIRect> element) {
    element_ = std::move(element);
    AdjustTipsPosition(AreaIn(*element_, *Owner().Rect()), /*isBeside=*/false);
}

void AnchoredTips::PointAt(Vector3 position, Vector2 halfSize, bool isBeside) {
    element_ = nullptr;
    const Vector2 corner = Vector2(Owner().PointToLocal(position)) - halfSize;
    AdjustTipsPosition({corner.x, corner.y, 2 * halfSize.x, 2 * halfSize.y}, isBeside);
}

void AnchoredTips::AdjustTipsPosition(const Rect& target, bool isBeside) {
    const UIRect& screen = *Owner().Rect();
    const Rect room = RoomIn(screen);
    Layout::Rebuild(*InfoTransform);
    if (InfoTransform->Height() > room.height / 2) {
        InfoTransform->SetWidth(room.width * kWidest);
        Layout::Rebuild(*InfoTransform);
    }
    // It stands on the side of the element where there is more room: `across` leads there from the element.
    const int across = isBeside ? 0 : 1, along = 1 - across;
    const Vector2 size = InfoTransform->Size(), middle = target.Center();
    const bool isBefore = middle[across] > screen.LocalRect().Center()[across];
    const float distance = Vector2(target.width, target.height)[across] / 2 + kArrow;
    Vector2 corner = middle - size / 2.0f;
    corner[across] = isBefore ? middle[across] - distance - size[across] : middle[across] + distance;
    corner = {Within(corner.x, room.x, room.Right() - size.x), Within(corner.y, room.y, room.Top() - size.y)};
    InfoTransform->Owner().SetLocalPosition(Vector3(corner + size * InfoTransform->Pivot(), 0));

    Vector3 arrow{0};
    arrow[along] = Within(middle[along], corner[along] + kCorner, corner[along] + size[along] - kCorner);
    arrow[across] = isBefore ? corner[across] + size[across] : corner[across];
    arrowTransform->Owner().SetLocalPosition(arrow);
}

bool AnchoredTips::ClickThrough(Vector2 screenPoint) const {
    const Handle<UIRect> hole = clickEvent(screenPoint);
    const auto button = hole ? hole->GetComponent<Button>() : nullptr;
    if (button) button->Click();
    return bool(button);
}

void AnchoredTips::OnPointerUp(const PointerEvent& event) {
    const Handle<UIRect> hole = clickEvent(event.position);
    CloseImmediate(true);
    if (const auto button = hole ? hole->GetComponent<Button>() : nullptr) button->Click();
}
