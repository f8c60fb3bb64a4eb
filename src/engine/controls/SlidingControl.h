#pragma once
#include "engine/canvas/UIRect.h"
#include "engine/controls/Control.h"

namespace engine {

// Base of sliders and scroll bars: a control with a handle that moves along a line, inside the handle's parent. Without
// a handle it only shows its value and ignores touches.
// In a list, a touch beside the handle may be meant for scrolling the list. There the control reacts only to a tap or
// to a drag along its line.
class SlidingControl : public Control {
public:
    enum class Direction { Right, Left, Up, Down };  // the direction in which the value grows
    Direction GetDirection() const { return direction_; }
    void SetDirection(Direction direction);

    bool HandlesPress() const override { return bool(handle_); }
    bool HandlesDrag() const override { return bool(handle_); }
    bool HandlesKeys() const override { return handle_ && Control::HandlesKeys(); }
    bool DragsAtOnce() const override { return grip_ || !IsInList(); }
    bool DragsAlong(Vector2 way) const override;
    void OnInitializePotentialDrag(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

    void OnCreate() override;

protected:
    // `Part` is the position of the handle, 0 to 1; `HandleShare` is the share of the line that the handle covers.
    virtual double Part() const = 0;
    virtual void SetPart(double part) = 0;
    virtual float HandleShare() const { return 0; }
    void ShowPart();

private:
    BOUND(SlidingControl)
    Axis GetAxis() const { return direction_ <= Direction::Left ? Axis::Horizontal : Axis::Vertical; }
    bool IsReversed() const { return direction_ == Direction::Left || direction_ == Direction::Down; }
    const UIRect& Line() const;
    float AlongLine(Vector2 screenPoint) const;
    bool IsInList() const;
    void Follow(const PointerEvent& event);

    Direction direction_ = Direction::Right;
    Handle<UIRect> handle_;
    Handle<UIRect> fill_;  // coloured part of the line, from its beginning to the handle
    // Distance from the handle's middle to the finger that holds it; empty if no finger does.
    std::optional<float> grip_;
};

}  // namespace engine
