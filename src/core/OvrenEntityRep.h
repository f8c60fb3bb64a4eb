#pragma once

#include "core/ZNTouchDelegate.h"

// A thing in the scene that can be touched. Its object needs a ZNTouchDelegate, and a collider on the layer "Entities".
class OvrenEntityRep : public ZNTouchBehavior {
public:
    // Called when a finger goes down on the thing, lifts, taps or holds. Returns true if the thing has taken the touch.
    // Otherwise the things behind it are asked, and then the camera. Overrides call this function first, because it
    // informs the tutorial.
    bool OnTouch(const ZNGestureEvent& gesture) override;
    virtual void Init() {}  // called when the component starts; derived classes set up their object here

    // Returns where marks that follow the thing stand: its child "FollowTag", or itself.
    Handle<SceneObject> followTag() const;

    // Makes this component the only behaviour of the object's ZNTouchDelegate, then calls Init.
    void OnStart() override;

private:
    BOUND(OvrenEntityRep)
};
