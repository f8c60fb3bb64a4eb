#pragma once
#include <array>
#include <optional>

#include "engine/Delegate.h"
#include "engine/canvas/Layout.h"

namespace engine {

class Canvas;

// The place and size of an object on a canvas. The anchors are two points of the parent's rectangle, as
// parts of it; the object's own rectangle keeps its distance to them, and so grows with the parent when
// they lie apart. An object that has a UIRect takes its local position from it, and the other way round.
class UIRect : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    Vector2 AnchorMin() const { return anchorMin_; }
    Vector2 AnchorMax() const { return anchorMax_; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return pivot_; }  // the point that position, rotation and scale refer to
    void SetPivot(Vector2 pivot);

    // The pivot's distance from its place between the anchors.
    Vector2 AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(Vector2 position);
    // How much larger the rectangle is than the distance between its anchors.
    Vector2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vector2 delta);
    // The distances of the lower left corner from the lower left anchor, and of the upper right from the upper right.
    Vector2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vector2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vector2(1) - pivot_); }
    void SetOffsets(Vector2 min, Vector2 max);

    Vector2 Size() const { return size_; }
    float Width() const { return size_.x; }
    float Height() const { return size_.y; }
    void SetSize(Vector2 size);  // whatever the anchors are
    void SetWidth(float width) { SetSize({width, size_.y}); }
    void SetHeight(float height) { SetSize({size_.x, height}); }
    // All of it at once: what a template says.
    void SetPlacement(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, Vector2 pivot);
    // Fills the parent.
    void Stretch();
    // Holds on to the parent's left or upper edge, at a distance and with a size: what layout groups do.
    void PlaceAtEdge(Axis axis, float distance, float size);

    Rect LocalRect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }
    // Lower left, upper left, upper right, lower right, in the world.
    std::array<Vector3, 4> WorldCorners() const;

    // The smallest upright rectangle, in the space of `root`, around this one and all active ones below it.
    Rect BoundsIn(const UIRect& root) const;

    // Points of the screen and of this rectangle's own space, as seen through the canvas's camera.
    std::optional<Vector2> ScreenToLocal(Vector2 screenPoint) const;  // nothing when it is seen edge on
    Vector2 LocalToScreen(Vector2 point) const;
    bool ContainsScreenPoint(Vector2 screenPoint) const;

    // The nearest canvas above, its own object's included.
    Handle<Canvas> GetCanvas() const;

    Signal<> onResized;

    // Where a ray through the world meets its plane, in its own space.
    std::optional<Vector2> LocalPointOn(const Ray& ray) const;

    // Grows whenever the object or one above it has moved, turned or grown.
    uint32_t Version() const { return version_; }

    // What is drawn has changed otherwise than by graphics and rectangles: components that come and go, order,
    // masks. The canvas will go through all of its objects again.
    void ContentChanged();

    void OnCreate() override;

private:
    BOUND(UIRect)
    friend class Canvas;
    friend class Layout;
    friend class SceneObject;
    friend class Stage;

    UIRect* ParentRect() const;
    void Place();         // takes size and position from the parent
    void PlaceNew();      // the same after a template has filled the fields, children included
    void PlacedByHand();  // the local position was set
    void ShapeChanged();  // size or pivot
    void ComponentChanged(const Component& component);  // it has started or stopped
    void Moved() { ++version_; }
    Vector2 AnchorPoint() const;  // where the pivot stands when the anchored position is 0

    Vector2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f};
    Vector2 anchoredPosition_{0}, sizeDelta_{100};
    Vector2 size_{100};
    bool isNew_ = true;
    uint32_t version_ = 1;
    Canvas* canvas_ = nullptr;  // on the same object

    bool layoutMarked_ = false;
    mutable LayoutSizes measured_;  // as of the layout pass of that number
    mutable uint32_t measuredIn_ = 0;
};

}  // namespace engine
