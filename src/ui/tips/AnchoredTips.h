#pragma once
#include "engine/input/PointerEvent.h"
#include "ui/widgets/MatchUiImmediate.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

// A tip beside the element that it explains, with an arrow to it. The next tap closes it; if there is a hole in the
// mask of the window below, the tap goes on to the button in it, so that one tip leads to the next.
//
// Derived tips call PointAt once their texts are set. Their templates are made of the element <tips>.
class AnchoredTips : public BaseUI, public PointerHandler {
public:
    using Holes = UIMaskManager::OvrenUiClickEvent;

    bool HandlesPress() const override { return true; }
    void OnPointerUp(const PointerEvent& event) override;

protected:
    // Also to move it on to another one. It is seen once its texts are laid out and it has found its place.
    void PointAt(Handle<UIRect> element);
    // At once, for an element of which its middle in the world and half its size are known.
    void PointAt(Vector3 position, Vector2 halfSize, bool isBeside);
    bool ClickThrough(Vector2 screenPoint) const;  // works the button in the hole there; false when there is none
    bool PointsAt(const Handle<UIRect>& element) const { return element && element == element_; }

    Holes clickEvent;       // finds the hole under a tap
    float heightShare = 1;  // of the screen, in the middle of which it stays

private:
    BOUND(AnchoredTips)
    void AdjustTipsPosition(const Rect& target, bool isBeside);
    void FitWidth(const Rect& room);
    void SetPanelWidth(float width);
    void ShowPlaced();

    Handle<UIRect> InfoTransform, arrowTransform;  // the panel and its arrow
    float usualWidth_ = 0;                         // of the panel
    Handle<UIRect> element_;
    Vector2 edge_{0};  // the middle of the element's side that faces the panel
    ArrowSide arrowSide = ArrowSide::None;
    Handle<MatchUiImmediate> matchUi;
};
