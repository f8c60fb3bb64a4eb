#pragma once

namespace engine {

enum class Axis { Horizontal, Vertical };

inline int IndexOf(Axis axis) { return static_cast<int>(axis); }  // 0 for x, 1 for y, as in a Vector2

// Sizes that a rectangle asks for. `flexible` is its share of the space that is left over.
struct LayoutSizes {
    Vector2 min{0}, preferred{0}, flexible{0};
};

// Base of all components that take part in layouts.
struct LayoutPart {
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;
};

// A component that asks for a certain size of its rectangle. A negative value means that it asks for none. Widths are
// read first, so that a height may depend on the final width.
class SizeAdvisor : public LayoutPart {
public:
    virtual ~SizeAdvisor() = default;
    virtual Vector2 MinSize() { return Vector2(-1); }
    virtual Vector2 PreferredSize() { return Vector2(-1); }
    virtual Vector2 FlexibleSize() { return Vector2(-1); }
    // The advisor with the highest priority decides; among equal priorities, the largest size counts.
    virtual int SizePriority() const { return 0; }
};

// A component that sets the size of its own rectangle, or size and place of its children's. It is called when something
// has changed, never in every frame, so an animation can move a child.
class LayoutController : public LayoutPart {
public:
    virtual ~LayoutController() = default;
    virtual void FitItself(Axis /*axis*/) {}
    virtual void PlaceChildren(Axis /*axis*/) {}
};

// Interface for components that act before and after the layout of all canvases. Layout::CallInNext registers a
// component for the next layout only.
class LayoutListener {
public:
    virtual ~LayoutListener() = default;
    virtual void OnBeforeLayout() {}
    virtual void OnAfterLayout() {}  // called when all sizes and places are final
};

// Brings the rectangles of the canvases to the sizes and places that their layout components ask for. This
// happens once a frame before drawing, or earlier on request.
class Layout {
public:
    // To be called after a rectangle's size or content has changed. The rectangle and the groups around it are laid out
    // before the next drawing.
    static void Mark(UIRect& rect);
    // Calls the component's LayoutListener functions once, before and after the next layout of all canvases. `Rebuild`
    // doesn't call them.
    static void CallInNext(Component& listener);

    // Lays out this rectangle and everything below it at once.
    static void Rebuild(UIRect& rect);
    static void Rebuild(const SceneObject& object);

    // Asks the rectangle's advisors for their current sizes.
    static LayoutSizes Measure(const UIRect& rect);
    static float MinSize(const UIRect& rect, Axis axis) { return Measure(rect).min[IndexOf(axis)]; }
    static float PreferredSize(const UIRect& rect, Axis axis) { return Measure(rect).preferred[IndexOf(axis)]; }

    static bool IsRunning();
    // Lays out everything that is marked. This happens once a frame by itself; code that needs the new sizes earlier
    // can call it.
    static void RebuildMarked();

private:
    static void Run(UIRect& root);
    static void Arrange(UIRect& rect, Axis axis, bool isRoot);
    static void Settle(UIRect* within);
};

}  // namespace engine
