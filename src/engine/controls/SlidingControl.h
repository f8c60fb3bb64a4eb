#pragma once
#include "engine/canvas/UIRect.h"
#include "engine/controls/Control.h"

namespace engine {

// A control with a handle that is moved along a line: what sliders and scroll bars have in common. The handle
// runs inside the rectangle of its parent. Without one it only shows something, and touches go past it.
// In a list, who touches it beside the handle may want to scroll: it waits for a tap, or a stroke along its line.
class SlidingControl : public Control {
public:
    enum class Direction { Right, Left, Up, Down };  // in which the value grows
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
    // How far the handle has come, 0 to 1, and how much of the line it covers.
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
    Handle<UIRect> fill_;        // reaches from the beginning to the handle
    std::optional<float> grip_;  // where on the handle the finger holds it, from its middle
};

}  // namespace engine
