#pragma once
#include "engine/physics/Physics.h"

// The phase of a gesture.
enum class GesturePhase : int32_t {
    None = 0,
    Begin = 1,
    InProgress = 2,
    End = 3,
    Instant = 4,  // the gesture consists of a single event
};

// A gesture of the player, for the things and cameras of a scene. Positions and distances are in pixels:
//
//     if (const auto* drag = gesture.As<ZNDragEvent>()) Move(drag->Delta);
struct ZNGestureEvent {
    virtual ~ZNGestureEvent() = default;

    GesturePhase Phase = GesturePhase::Instant;
    Vector2 Position{0};  // place of the finger; with several fingers, the middle between them
    int TouchCount = 1;

    template <class Event>
    const Event* As() const {
        return dynamic_cast<const Event*>(this);
    }
    template <class Event>
    bool Is() const {
        return As<Event>() != nullptr;
    }
};

// An event of a single finger. It has no phase.
struct ZNFingerGestureEvent : ZNGestureEvent {
    ZNFingerGestureEvent() { Phase = GesturePhase::None; }
};
struct ZNFingerDownEvent : ZNFingerGestureEvent {};
struct ZNFingerUpEvent : ZNFingerGestureEvent {};

// Whether the finger enters or leaves a collider of the scene.
enum class HoverPhase : int32_t { None = 0, Enter = 1, Exit = 2 };

// A finger comes over a collider of the scene, or leaves it.
struct ZNFingerHoverEvent : ZNFingerGestureEvent {
    HoverPhase hoverPhase = HoverPhase::None;
    double hoverStartTime = 0;  // game time at which the finger came over the collider
    RayHit hit;

    double ElapsedTime() const { return Clock::GameTime() - hoverStartTime; }
};

struct ZNTapEvent : ZNGestureEvent {};   // a short touch; sent after the finger-up event of the same frame
struct ZNHoldEvent : ZNGestureEvent {};  // a long touch; sent while the finger is still down

// A finger moves.
struct ZNDragEvent : ZNGestureEvent {
    Vector2 Delta{0};  // movement since the last event
    Vector2 TotalMove{0};
};

// Two fingers move apart or together.
struct ZNPinchEvent : ZNGestureEvent {
    float CurrentDistance = 0;  // distance between the two fingers
    float DistanceDelta = 0;    // change of CurrentDistance since the last event
};

// The kinds of gesture listeners in a scene. A gesture is offered to them in this order until one takes it.
enum class eTouchType : int32_t { Ground = 0, Entity = 1, RtsCamera = 2, WorldMap = 3 };

// Receives the gestures of a scene, for example to move a camera.
class IGestureListener {
public:
    virtual ~IGestureListener() = default;
    virtual bool HandleGesture(const ZNGestureEvent& gesture) = 0;  // true: taken, no other listener gets it
    virtual eTouchType TouchType() const { return eTouchType::RtsCamera; }
};
