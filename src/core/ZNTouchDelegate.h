#pragma once

struct ZNGestureEvent;

// A reaction of an object to touches. The object's ZNTouchDelegate calls it.
class ZNTouchBehavior : public Component {
public:
    virtual bool OnTouch(const ZNGestureEvent& gesture) = 0;  // true: the behaviour has taken the touch

private:
    BOUND(ZNTouchBehavior)
};

// The kind of the touched thing. Only the ground makes no sound when it is tapped.
enum class TouchDelegateType : int32_t { entity = 0, hero = 1, ground = 2 };

// Gets the touches of its object, and asks its behaviours in their order until one has taken it.
class ZNTouchDelegate : public Component {
public:
    std::vector<Handle<ZNTouchBehavior>> TouchBehaviors;
    TouchDelegateType Type = TouchDelegateType::entity;
    bool visitEnabled = false;

    bool OnTouch(const ZNGestureEvent& gesture);

private:
    BOUND(ZNTouchDelegate)
};
