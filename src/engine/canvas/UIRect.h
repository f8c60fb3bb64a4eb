#pragma once
#include "engine/Component.h"
#include "engine/Delegate.h"

namespace engine {

// The place and size of an object on a canvas. The anchors are two points of the parent's rectangle, as
// parts of it; the object's own rectangle keeps its distance to them, and so grows with the parent when
// they lie apart. An object that has a UIRect takes its local position from it, and the other way round.
class UIRect : public Component {
public:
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
    // Fills the parent.
    void Stretch();

    Rect LocalRect() const { return {-pivot_.x * size_.x, -pivot_.y * size_.y, size_.x, size_.y}; }
    // Lower left, upper left, upper right, lower right, in the world.
    std::array<Vector3, 4> WorldCorners() const;

    Signal<> onResized;

    // Whether the object has moved, turned, grown or changed its order since the canvas last looked.
    bool TakeChanged() { return std::exchange(changed_, false); }

private:
    BOUND(UIRect)
    friend class SceneObject;

    void Place();         // takes size and position from the parent
    void PlacedByHand();  // the local position was set
    void Moved() { changed_ = true; }
    void OrderChanged() { changed_ = true; }
    Vector2 AnchorPoint() const;  // where the pivot stands when the anchored position is 0

    Vector2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f};
    Vector2 anchoredPosition_{0}, sizeDelta_{100};
    Vector2 size_{100};
    bool changed_ = true;
};

}  // namespace engine
