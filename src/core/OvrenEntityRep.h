#pragma once

struct ZNGestureEvent;

// A thing in the scene that can be touched. It needs a collider on the layer "Entities".
class OvrenEntityRep : public Component {
public:
    // A finger goes down on it, lifts, taps or holds. True: it has taken the touch; otherwise the things behind it
    // are asked, and then the camera. Overrides call this first, which tells the tutorial.
    virtual bool OnTouch(const ZNGestureEvent& gesture);

    // Where marks that follow it stand: its child "FollowTag", or itself.
    Handle<SceneObject> followTag() const;

private:
    BOUND(OvrenEntityRep)
};
