#pragma once
#include "engine/canvas/UIRect.h"

enum class UGUISide : int32_t { Bottom, BottomLeft, BottomRight, Left, Right, Top, TopLeft, TopRight };
enum class ArrowSide : int32_t { None, ToLeft, ToRight, ToTop, ToBottom };  // from the panel to its target

// Puts a panel against a target, and keeps it on the screen. Boxes and places are in the space of the canvas; the
// panel has its anchors and its pivot in the middle.
class TipPlacement {
public:
    // ---- Against another element

    static void AnchorTo(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                         const UIRect& canvas);
    static void AutoMatchSide(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                              const UIRect& canvas, ArrowSide arrow);
    // The same, and then on the screen.
    static void SetPosition(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                            const UIRect& canvas, ArrowSide arrow);

    static Vector2 GetBoundsOffset(const Rect& box, UGUISide side, ArrowSide arrow);  // from that side to the middle
    // The way that brings the target into the area; the second one also goes it.
    static Vector2 GetUiArea(const UIRect& target, const Rect& area, const UIRect& canvas);
    static Vector2 SetUiArea(UIRect& target, const Rect& area, const UIRect& canvas);

    // ---- Against a box, such as that of an arrow: said once, then placed for each new target

    void IntiAutoMatchCanvas(Handle<UIRect> canvas, Handle<UIRect> src, UGUISide srcSide, const Rect& tarBounds,
                             UGUISide tarSide);
    void AutoMatchSides(Vector2 position, ArrowSide arrow);  // at once

protected:
    Routine PlaceWhenSettled(Vector2 position, ArrowSide arrow);

private:
    void Join(const Rect& srcBox, Vector2 position, ArrowSide arrow);

    Handle<UIRect> canvas_, src_;
    UGUISide srcSide_ = UGUISide::Bottom, tarSide_ = UGUISide::Bottom;
    Rect tarBounds_, area_;
};

// The placement of a tip window, on that window.
class MatchUiImmediate : public Component, public TipPlacement {
public:
    using TipPlacement::AutoMatchSide;
    // Waits for layouts to settle. The action is the moment to show the panel.
    Routine AutoMatchSide(Vector2 position, ArrowSide arrow, Delegate<void()> action);

private:
    BOUND(MatchUiImmediate)
};
using OvrenMatchUIImmediate = MatchUiImmediate;

// One placement for all windows that have none of their own.
class AutoMatchUiUi : public TipPlacement {
public:
    static AutoMatchUiUi* Instance();

    using TipPlacement::AutoMatchSide;
    Routine AutoMatchSide(Vector2 position, ArrowSide arrow);
};
