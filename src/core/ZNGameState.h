#pragma once
#include "core/ZNGestureEvent.h"

// Decides which gestures are meant for the scene. A touch goes to the things that lie under the finger, the nearest
// first, until one has taken it; then, like drags and pinches, to the main camera. Components of the camera that want
// gestures are IGestureListeners, and are asked in the order in which they stand on it.
class ZNGameState : public Component, public IGestureListener {
public:
    static const Handle<ZNGameState>& Instance() { return instance_; }

    bool HandleGesture(const ZNGestureEvent& gesture) override;

    bool TouchEnable() const { return touchEnable_; }
    void SetTouchEnable(bool isOn) { touchEnable_ = isOn; }

    void Init();  // another scene is there: the first city after the tutorial is announced

    static void SetGameQuality();  // makes the picture as fine as the player has chosen

    void OnCreate() override { instance_ = this; }

private:
    BOUND(ZNGameState)
    bool IsForScene(const ZNGestureEvent& gesture);
    void AnnounceFirstCity();

    static inline Handle<ZNGameState> instance_;
    bool touchEnable_ = true;
    bool hasBegunOnScene_ = false;  // the touch that goes on, or was the last
    bool isFirstCity_ = true;
};
