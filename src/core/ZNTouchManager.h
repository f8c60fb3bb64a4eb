#pragma once
#include "core/InputSystem.h"
#include "core/ZNGestureEvent.h"
#include "engine/input/FingerDetectors.h"
#include "engine/input/GestureDetectors.h"

class ZNGameState;

// Sends the player's gestures to the scene. They come from the input system. Patches can give this object detectors of
// its own instead.
class ZNTouchManager : public GestureVeto {
public:
    static const Handle<ZNTouchManager>& Instance() { return instance; }

    // Reports gestures to all subscribers, even if CurrentListener doesn't get them. Drags and pinches that began on a
    // window aren't reported.
    static inline Signal<const ZNGestureEvent&> Gesture;
    static void TriggerGesture(const ZNGestureEvent& gesture) { Gesture(gesture); }

    Handle<ZNGameState> playState;  // the App's listener for the scene's gestures; becomes CurrentListener at the start
    Handle<IGestureListener> CurrentListener;
    bool ProcessInput = true;  // if false, CurrentListener gets nothing

    void IntoInputSystem();  // starts to receive gestures from the input system
    bool ShouldCallback() const { return CurrentListener && ProcessInput; }
    bool CanBegin(const engine::Gesture& gesture, std::span<const Touch> fingers) override;

    void OnFingerDown(const Touch& finger);
    void OnFingerUp(const Touch& finger);
    void OnFingerHover(const FingerHover& hover);
    void OnTap(const TapGesture& gesture);
    void OnLongPress(const LongPressGesture& gesture);
    void OnDrag(const DragGesture& gesture);
    void OnPinch(const PinchGesture& gesture);

    // ---- These functions return the point of the ground below a point of the screen; zero if there is none

    // Returns the point of the plane at the height `y` that is seen at this point of the screen; zero if there is none.
    static Vector3 GroundPositionFromScreenAndYOffGround(Vector2 screenPoint, float y = 0);
    static Vector3 PointerPositionOnGround();
    // Returns the point of a collider on the layer "Default" that is seen at this point of the screen; zero if there is
    // none.
    static Vector3 GetGroundPositionByScreenPoint(Vector2 screenPoint);

    void OnCreate() override { instance = this; }
    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(ZNTouchManager)
    class InputStateBridge;
    void Route(const ZNGestureEvent& gesture);

    static inline Handle<ZNTouchManager> instance;
    bool isOverUI = false;     // whether the latest finger went down on a window or button, and has not lifted
    bool isMoveOfUI_ = false;  // whether drags and pinches belong to a window, because the first finger went down there

    Handle<FingerDownDetector> fingerDownDetector;
    Handle<FingerUpDetector> fingerUpDetector;
    Handle<FingerHoverDetector> fingerHoverDetector;
    Handle<TapDetector> tapDetector;
    Handle<DragDetector> dragDetector;
    Handle<LongPressDetector> longPressDetector;
    Handle<PinchDetector> pinchDetector;
};
