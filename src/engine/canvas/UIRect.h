#pragma once
#include "engine/canvas/Layout.h"

namespace engine {

class Canvas;

// The place and size of an object on a canvas. The anchors are two points of the parent's rectangle, given as shares of
// its size. The object's rectangle keeps its distance to both anchors, so it grows with the parent if they lie apart.
// The object's local position follows from its UIRect; if code sets the local position, the UIRect adapts.
class UIRect : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    Vector2 AnchorMin() const { return anchorMin_; }
    Vector2 AnchorMax() const { return anchorMax_; }
    void SetAnchors(Vector2 min, Vector2 max);
    // The point to which position, rotation and scale refer, as shares of the rectangle's size.
    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 pivot);

    // Position of the pivot relative to the anchors. If the anchors lie apart, it is measured from a point between
    // them: for a pivot of 0.5 from their middle, for 0 from the lower left anchor.
    Vector2 AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(Vector2 position);
    // How much larger the rectangle is than the distance between its anchors.
    Vector2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vector2 delta);
    // Distances between the lower left corner and the lower left anchor, and between the upper right corner and the
    // upper right anchor.
    Vector2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vector2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vector2(1) - pivot_); }
    void SetOffsets(Vector2 min, Vector2 max);

    Vector2 Size() const { return size_; }
    float Width() const { return size_.x; }
    float Height() const { return size_.y; }
    void SetSize(Vector2 size);  // sets the final size, whatever the anchors are
    void SetWidth(float width) { SetSize({width, size_.y}); }
    void SetHeight(float height) { SetSize({size_.x, height}); }
    // Sets the anchors, the offsets and the pivot at once.
    void SetPlacement(Vector2 anchorMin, Vector2 anchorMax, Vector2 offsetMin, Vector2 offsetMax, Vector2 pivot);
    // Makes the rectangle fill its parent.
    void Stretch();
    // Anchors the rectangle to the parent's left or upper edge, at a distance and with a size. Used by layout groups.
    void PlaceAtEdge(Axis axis, float distance, float size);

    Rect LocalRect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }
    // Returns the corners in the world: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;

    // Returns the smallest upright rectangle, in the space of `root`, around this one and all active ones below it.
    // Content beyond a RectMask doesn't count.
    Rect BoundsIn(const UIRect& root) const;

    // Convert between points of the screen and of this rectangle's own space, as seen through the canvas's camera.
    // `ScreenToLocal` returns nothing if no line of sight leads to the rectangle's plane, for example if it is seen
    // edge on.
    std::optional<Vector2> ScreenToLocal(Vector2 screenPoint) const;
    Vector2 LocalToScreen(Vector2 point) const;
    bool ContainsScreenPoint(Vector2 screenPoint) const;

    // Returns the nearest canvas, on the same object or above it.
    Handle<Canvas> GetCanvas() const;

    Signal<> onResized;

    // Returns where a ray through the world meets this rectangle's plane, in the rectangle's own space; nothing if the
    // ray misses the plane.
    std::optional<Vector2> LocalPointOn(const Ray& ray) const;

    // Increases whenever the rectangle, or an object above it, has moved, turned or changed its size.
    uint32_t Version() const { return version_; }

    // To be called when components, their order or masks have changed. The canvas then collects all its graphics again.
    void ContentChanged();

    void OnCreate() override;

private:
    BOUND(UIRect)
    friend class Canvas;
    friend class Layout;
    friend class SceneObject;
    friend class Stage;

    UIRect* ParentRect() const;
    void Place();         // computes size and position from the parent's rectangle
    void PlaceNew();      // places a new rectangle and its new children after the XML file's values have been set
    void PlacedByHand();  // recomputes the anchored position after code has set the object's local position
    void ShapeChanged();  // updates the mesh, the children and the layout after the size or pivot has changed
    // Has the canvas updated after a component of this object has become active or inactive.
    void ComponentChanged(const Component& component);
    void Moved() { ++version_; }
    // Returns the point, in the parent's space, from which the anchored position is measured.
    Vector2 AnchorPoint() const;

    Vector2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f};
    Vector2 anchoredPosition_{0}, sizeDelta_{100};
    Vector2 size_{100};
    bool isNew_ = true;
    uint32_t version_ = 1;
    Canvas* canvas_ = nullptr;  // the canvas on the same object; null if there is none

    bool layoutMarked_ = false;
    // Result of the last call of `Layout::Measure`; valid during the layout pass `measuredIn_`.
    mutable LayoutSizes measured_;
    mutable uint32_t measuredIn_ = 0;
};

}  // namespace engine
