#pragma once
#include "core/ZNGestureEvent.h"

// Finds the things of the scene that lie under a finger, as the main camera sees them. They are on the layer "Entities"
// or on one of the layers that this component's XML file names.
class EntityTouchController : public Component, public IGestureListener {
public:
    static const Handle<EntityTouchController>& Instance() { return instance_; }

    // Offers a touch to the things under the finger, the nearest first, until one has taken it. Ignores drags and
    // pinches.
    bool HandleGesture(const ZNGestureEvent& gesture) override;
    eTouchType TouchType() const override { return eTouchType::Entity; }
    static bool HandleGestureOnObject(const ZNGestureEvent& gesture, const SceneObject& object);

    // GestureHitsAnyObject returns whether the finger is over any object, GestureHitsObject whether it is over
    // `object`. Both return false for the end of a gesture, for pinches and for hovering.
    static bool GestureHitsAnyObject(const ZNGestureEvent& gesture);
    static bool GestureHitsObject(const ZNGestureEvent& gesture, const SceneObject& object);

    void OnCreate() override;

private:
    BOUND(EntityTouchController)
    std::vector<RayHit> HitsOf(const ZNGestureEvent& gesture) const;
    static std::vector<RayHit> HitsOfFinger(const ZNGestureEvent& gesture);

    static inline Handle<EntityTouchController> instance_;
    std::vector<std::string> layers;
    uint32_t _interactibleMask = 0;
};
