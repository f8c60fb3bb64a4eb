#pragma once
#include "ui/widgets/MatchUiImmediate.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

// A tip beside the element that it explains, with an arrow to it. The next tap closes it. If the mask of the window
// below has a hole there, the tap also presses the button in the hole. So one tip can lead to the next.
//
// Derived tips call PointAt once their texts are set. Their templates are made of the element <tips>.
class AnchoredTips : public BaseUI, public PointerHandler {
public:
    using Holes = UIMaskManager::OvrenUiClickEvent;

    bool HandlesPress() const override { return true; }
    void OnPointerUp(const PointerEvent& event) override;

protected:
    // Places the tip beside an element, or moves it there from another element. The tip becomes visible when its texts
    // are laid out and its position is known.
    void PointAt(Handle<UIRect> element);
    // Places the tip at once. `position` is the centre of the explained element in the world, `halfSize` half of its
    // size. `isBeside`: to the left or right of the element, not above or below.
    void PointAt(Vector3 position, Vector2 halfSize, bool isBeside);
    // Presses the button in the mask's hole at this point. Returns false if there is none.
    bool ClickThrough(Vector2 screenPoint) const;
    bool PointsAt(const Handle<UIRect>& element) const { return element && element == element_; }

    Holes clickEvent;       // returns the hole under a tap, in the mask of the window below
    float heightShare = 1;  // part of the screen's height, around its middle, in which the tip stays

private:
    BOUND(AnchoredTips)
    void AdjustTipsPosition(const Rect& target, bool isBeside);
    void FitWidth(const Rect& room);
    void SetPanelWidth(float width);
    void ShowPlaced();

    Handle<UIRect> InfoTransform, arrowTransform;  // the panel and its arrow
    float usualWidth_ = 0;                         // width of the panel in its template
    Handle<UIRect> element_;
    Vector2 edge_{0};  // the middle of the element's side that faces the panel
    ArrowSide arrowSide = ArrowSide::None;
    Handle<MatchUiImmediate> matchUi;
};
