#pragma once
#include "engine/Component.h"

namespace engine {

class UIRect;

// A direction of the screen.
enum class Axis { Horizontal, Vertical };

inline int IndexOf(Axis axis) { return static_cast<int>(axis); }  // of a vector

// How large a rectangle wants to be, and its share of the space that is left over.
struct LayoutSizes {
    Vector2 min{0}, preferred{0}, flexible{0};
};

// What a component needs to take part in layouts.
struct LayoutPart {
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;
};

// A component with an opinion on the size of its rectangle; below 0 it has none. Widths are asked for
// first, so that a height can depend on the width that the rectangle has got.
class SizeAdvisor : public LayoutPart {
public:
    virtual ~SizeAdvisor() = default;
    virtual Vector2 MinSize() { return Vector2(-1); }
    virtual Vector2 PreferredSize() { return Vector2(-1); }
    virtual Vector2 FlexibleSize() { return Vector2(-1); }
    // The highest on an object decides; among equal ones the largest size counts.
    virtual int SizePriority() const { return 0; }
};

// A component that sets the size of its own rectangle, or size and place of its children's. It is called
// when something has changed, never in every frame, so a child that moves by itself is left alone.
class LayoutController : public LayoutPart {
public:
    virtual ~LayoutController() = default;
    virtual void FitItself(Axis /*axis*/) {}
    virtual void PlaceChildren(Axis /*axis*/) {}
};

// A component that wants to act around the next layout; it says so with Layout::CallInNext.
class LayoutListener {
public:
    virtual ~LayoutListener() = default;
    virtual void OnBeforeLayout() {}
    virtual void OnAfterLayout() {}  // all sizes and places are settled
};

// Brings the rectangles of the canvases to the sizes and places that their layout components ask for. By
// itself this happens once a frame, before drawing.
class Layout {
public:
    // Size or content of this rectangle has changed: it and the groups that it belongs to are placed anew
    // before the next drawing.
    static void Mark(UIRect& rect);
    // Once, in the next layout.
    static void CallInNext(Component& listener);

    // Applies the layout components of this rectangle, and of all below it, inside this call.
    static void Rebuild(UIRect& rect);
    static void Rebuild(const SceneObject& object);

    // What the advisors of a rectangle say now.
    static LayoutSizes Measure(const UIRect& rect);
    static float MinSize(const UIRect& rect, Axis axis) { return Measure(rect).min[IndexOf(axis)]; }
    static float PreferredSize(const UIRect& rect, Axis axis) { return Measure(rect).preferred[IndexOf(axis)]; }

    static bool IsRunning();
    // All that is marked; canvases call it once a frame.
    static void RebuildMarked();

private:
    static void Run(UIRect& root);
    static void Arrange(UIRect& rect, Axis axis, bool isRoot);
    static void Settle(UIRect* within);
};

}  // namespace engine
