#pragma once
#include "engine/physics/Physics.h"

// How far a gesture has got.
enum class GesturePhase : int32_t {
    None = 0,
    Begin = 1,
    InProgress = 2,
    End = 3,
    Instant = 4,  // told once
};

// What the player does with the fingers, as the things and cameras of a scene hear of it. Places and ways are in
// pixels:
//
//     if (const auto* drag = gesture.As<ZNDragEvent>()) Move(drag->Delta);
struct ZNGestureEvent {
    virtual ~ZNGestureEvent() = default;

    GesturePhase Phase = GesturePhase::Instant;
    Vector2 Position{0};  // between the fingers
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

// What a single finger does has no phases.
struct ZNFingerGestureEvent : ZNGestureEvent {
    ZNFingerGestureEvent() { Phase = GesturePhase::None; }
};
struct ZNFingerDownEvent : ZNFingerGestureEvent {};
struct ZNFingerUpEvent : ZNFingerGestureEvent {};

// What a finger does with the body below it.
enum class HoverPhase : int32_t { None = 0, Enter = 1, Exit = 2 };

// A finger comes over a body, or leaves it.
struct ZNFingerHoverEvent : ZNFingerGestureEvent {
    HoverPhase hoverPhase = HoverPhase::None;
    double hoverStartTime = 0;  // game time; known when it enters
    RayHit hit;

    double ElapsedTime() const { return Clock::GameTime() - hoverStartTime; }
};

struct ZNTapEvent : ZNGestureEvent {};   // follows the finger-up of the same frame
struct ZNHoldEvent : ZNGestureEvent {};  // while the finger is still down

// One finger moves.
struct ZNDragEvent : ZNGestureEvent {
    Vector2 Delta{0};  // since the last event
    Vector2 TotalMove{0};
};

// Two fingers move apart or together.
struct ZNPinchEvent : ZNGestureEvent {
    float CurrentDistance = 0;  // between the two fingers
    float DistanceDelta = 0;    // since the last event
};

// The listeners of a scene, in the order in which they are asked.
enum class eTouchType : int32_t { Ground = 0, Entity = 1, RtsCamera = 2, WorldMap = 3 };

// Who wants to hear of gestures, such as a camera that is dragged.
class IGestureListener {
public:
    virtual ~IGestureListener() = default;
    virtual bool HandleGesture(const ZNGestureEvent& gesture) = 0;  // true: taken, and nobody else hears of it
    virtual eTouchType TouchType() const { return eTouchType::RtsCamera; }
};
