#pragma once
#include "engine/input/Input.h"

namespace engine {

// Base of all gestures, anywhere on the screen. Positions and distances are in pixels.
struct Gesture {
    virtual ~Gesture() = default;
    std::vector<Touch> fingers;
    Vector2 position{0};  // the middle between the fingers
};

// One or more taps with a finger. Reported once, when the finger has lifted after the last tap.
struct TapGesture : Gesture {};
struct SwipeGesture : Gesture {
    Vector2 way{0};
    float speed = 0;  // pixels a second
};

// A finger that rests on its place. Reported once, while the finger is still down.
struct LongPressGesture : Gesture {};

// Base of the gestures that are reported in several steps while they go on, such as a drag.
struct ContinuousGesture : Gesture {
    enum class Phase { Started, Updated, Ended };
    Phase phase = Phase::Started;
};
struct DragGesture : ContinuousGesture {
    Vector2 delta{0};  // movement since the previous report
    Vector2 totalMove{0};
};
struct PinchGesture : ContinuousGesture {
    float gap = 0;  // distance between the fingers
    float delta = 0;
};
struct TwistGesture : ContinuousGesture {
    float delta = 0;  // turn since the previous report in degrees; positive means counter-clockwise
    float total = 0;
};

}  // namespace engine
