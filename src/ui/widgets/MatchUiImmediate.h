#pragma once

enum class UGUISide : int32_t { Bottom, BottomLeft, BottomRight, Left, Right, Top, TopLeft, TopRight };
enum class ArrowSide : int32_t { None, ToLeft, ToRight, ToTop, ToBottom };  // the side of the panel where its target is

// Places a panel beside a target and keeps it on the screen. Rectangles and positions are in the space of the canvas.
// The panel has its anchors and pivot in the middle.
class TipPlacement {
public:
    // ---- Placing a panel beside another element

    static void AnchorTo(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                         const UIRect& canvas);
    static void AutoMatchSide(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                              const UIRect& canvas, ArrowSide arrow);
    // Places `src` so that its side `srcSide` touches the side `tarSide` of `tar`, then moves it as far as needed to be
    // on the screen.
    static void SetPosition(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                            const UIRect& canvas, ArrowSide arrow);

    // Returns the offset from this side or corner of the box to its centre. If `arrow` isn't None, it decides the
    // offset's direction: with ToLeft, the offset leads to the right.
    static Vector2 GetBoundsOffset(const Rect& box, UGUISide side, ArrowSide arrow);
    // GetUiArea returns the offset that moves `target` into `area`. SetUiArea also moves it.
    static Vector2 GetUiArea(const UIRect& target, const Rect& area, const UIRect& canvas);
    static Vector2 SetUiArea(UIRect& target, const Rect& area, const UIRect& canvas);

    // ---- Placing a panel beside a rectangle, such as that of an arrow: set once, then used for each new target

    void IntiAutoMatchCanvas(Handle<UIRect> canvas, Handle<UIRect> src, UGUISide srcSide, const Rect& tarBounds,
                             UGUISide tarSide);
    void AutoMatchSides(Vector2 position, ArrowSide arrow);  // places the panel at once

protected:
    Routine PlaceWhenSettled(Vector2 position, ArrowSide arrow);

private:
    void Join(const Rect& srcBox, Vector2 position, ArrowSide arrow);

    Handle<UIRect> canvas_, src_;
    UGUISide srcSide_ = UGUISide::Bottom, tarSide_ = UGUISide::Bottom;
    Rect tarBounds_, area_;
};

// Places the panel of a tip. The component belongs on the tip's window.
class MatchUiImmediate : public Component, public TipPlacement {
public:
    using TipPlacement::AutoMatchSide;
    // Places the panel when all layouts are up to date. Then calls `action`, which should show the panel.
    Routine AutoMatchSide(Vector2 position, ArrowSide arrow, Delegate<void()> action);

private:
    BOUND(MatchUiImmediate)
};
using OvrenMatchUIImmediate = MatchUiImmediate;

// The placement that all windows without a MatchUiImmediate share.
class AutoMatchUiUi : public TipPlacement {
public:
    static AutoMatchUiUi* Instance();

    using TipPlacement::AutoMatchSide;
    Routine AutoMatchSide(Vector2 position, ArrowSide arrow);
};
