#pragma once

struct ZNGestureEvent;

// Finds the things of the scene that lie under a finger: those on the layer "Entities", as the main camera sees them.
class EntityTouchController {
public:
    // Offers a touch to each OvrenEntityRep there, the nearest first, until one has taken it. Drags and pinches are
    // not for things.
    static bool HandleGesture(const ZNGestureEvent& gesture);

    // Whether a finger is on anything, or on this; not when a drag has just ended there.
    static bool GestureHitsAnyObject(const ZNGestureEvent& gesture);
    static bool GestureHitsObject(const ZNGestureEvent& gesture, const SceneObject& object);
};
