#pragma once

#include "core/ZNTouchDelegate.h"

// A thing in the scene that can be touched. Its object needs a ZNTouchDelegate, and a collider on the layer "Entities".
class OvrenEntityRep : public ZNTouchBehavior {
public:
    // A finger goes down on it, lifts, taps or holds. True: it has taken the touch; otherwise the things behind it
    // are asked, and then the camera. Overrides call this first, which tells the tutorial.
    bool OnTouch(const ZNGestureEvent& gesture) override;
    virtual void Init() {}  // at its start

    // Where marks that follow it stand: its child "FollowTag", or itself.
    Handle<SceneObject> followTag() const;

    void OnStart() override;  // makes this the only behaviour of its object's delegate

private:
    BOUND(OvrenEntityRep)
};
