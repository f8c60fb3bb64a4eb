#pragma once
#include "core/InputSystem.h"

class ZNGameState;

// Tells the scene what the player's fingers do.
class ZNTouchManager : public Component, public InputState {
public:
    Handle<ZNGameState> playState;  // gets every gesture

    void IntoInputSystem() { InputSystem::Instance()->PushState(this); }  // from then on

    // The point of the ground, at this height, that is seen at a point of the screen; zero when none is.
    static Vector3 GroundPositionFromScreenAndYOffGround(Vector2 screenPoint, float y = 0);

    bool OnFingerDown(const Touch& finger) override;
    bool OnFingerUp(const Touch& finger) override;
    bool OnHold(const LongPressGesture& gesture) override;
    bool OnDrag(const DragGesture& gesture) override;
    bool OnPinch(const PinchGesture& gesture) override;
    bool OnTap(const TapGesture& gesture) override;

private:
    BOUND(ZNTouchManager)
};
