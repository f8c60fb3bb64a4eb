#include "ui/tips/AnchoredTips.h"

#include "engine/canvas/Canvas.h"

BIND(AnchoredTips, InfoTransform, arrowTransform)

namespace {

constexpr float kArrow = 22;     // length of the arrow outside the panel
constexpr float kCorner = 40;    // the arrow keeps this distance from the panel's corners
constexpr float kMargin = 16;    // smallest distance of the tip from the edges of the screen
constexpr float kWidest = 0.7f;  // largest width for long texts, as a part of the screen

Rect AreaIn(const UIRect& element, const UIRect& space) {
    const auto corners = element.WorldCorners();
    const Vector3 min = space.Owner().PointToLocal(corners[0]), max = space.Owner().PointToLocal(corners[2]);
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// Returns the part of the window in which the tip may stand. The window is as large as the screen without the notch.
Rect RoomIn(const UIRect& screen, float heightShare) {
    const Rect all = screen.LocalRect();
    const float margin = kMargin + all.height * (1 - heightShare) / 2;
    return {all.x + kMargin, all.y + margin, all.width - 2 * kMargin, all.height - 2 * margin};
}

}  // namespace

void AnchoredTips::PointAt(Handle<UIRect> element) {
    element_ = std::move(element);
    AdjustTipsPosition(AreaIn(*element_, *Owner().Rect()), /*isBeside=*/false);
    HideCanvasGroup();
    matchUi->StartRoutine(matchUi->AutoMatchSide(edge_, arrowSide, {this, &AnchoredTips::ShowPlaced}));
}

void AnchoredTips::PointAt(Vector3 position, Vector2 halfSize, bool isBeside) {
    element_ = nullptr;
    const Vector2 corner = Vector2(Owner().PointToLocal(position)) - halfSize;
    AdjustTipsPosition({corner.x, corner.y, 2 * halfSize.x, 2 * halfSize.y}, isBeside);
    matchUi->AutoMatchSides(edge_, arrowSide);
    ShowPlaced();
}

void AnchoredTips::SetPanelWidth(float width) {
    InfoTransform->SetWidth(width);
    Layout::Rebuild(*InfoTransform);
}

// Widens the panel for a long text that wouldn't fit beside the element. A list doesn't become lower in a wide panel,
// so it keeps its usual width.
void AnchoredTips::FitWidth(const Rect& room) {
    if (usualWidth_ == 0) usualWidth_ = InfoTransform->Width();
    SetPanelWidth(usualWidth_);
    const float height = InfoTransform->Height();
    if (height <= room.height / 2) return;
    SetPanelWidth(room.width * kWidest);
    if (InfoTransform->Height() > room.height / 2 && height <= room.height) SetPanelWidth(usualWidth_);
}

// Chooses the side of the element with more room, and prepares the panel's placement there.
void AnchoredTips::AdjustTipsPosition(const Rect& target, bool isBeside) {
    const UIRect& screen = *Owner().Rect();
    const Rect room = RoomIn(screen, heightShare);
    FitWidth(room);
    const int across = isBeside ? 0 : 1;
    edge_ = target.Center();
    const bool isBefore = edge_[across] > screen.LocalRect().Center()[across];
    edge_[across] = isBefore ? Vector2(target.x, target.y)[across] : Vector2(target.Right(), target.Top())[across];
    if (isBeside)
        arrowSide = isBefore ? ArrowSide::ToRight : ArrowSide::ToLeft;
    else
        arrowSide = isBefore ? ArrowSide::ToTop : ArrowSide::ToBottom;

    const UGUISide side = isBeside ? UGUISide::Left : UGUISide::Bottom;
    matchUi = Owner().GetOrAddComponent<MatchUiImmediate>();
    matchUi->StopAllRoutines();  // stops a placement beside another element, which may still be waiting for the layout
    matchUi->IntiAutoMatchCanvas(Owner().Rect(), InfoTransform, side, {0, 0, kArrow, kArrow}, side);
}

void AnchoredTips::ShowPlaced() {
    const UIRect& screen = *Owner().Rect();
    TipPlacement::SetUiArea(*InfoTransform, RoomIn(screen, heightShare), screen);
    const Rect panel = AreaIn(*InfoTransform, screen);
    const bool isBeside = arrowSide == ArrowSide::ToLeft || arrowSide == ArrowSide::ToRight;
    const Vector2 corner = isBeside ? Vector2(0, kCorner) : Vector2(kCorner, 0);
    const Vector2 arrow =
        glm::clamp(edge_, Vector2(panel.x, panel.y) + corner, Vector2(panel.Right(), panel.Top()) - corner);
    arrowTransform->Owner().SetLocalPosition(Vector3(arrow, 0));
    ShowCanvasGroup();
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
