#pragma once
#include "engine/Component.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"

namespace engine {

// These tell what single fingers do, wherever on the screen. They look when their owner calls Advance, which
// should be once a frame.

// Tells when a finger touches the screen.
class FingerDownDetector : public Component {
public:
    Signal<const Touch&> onFingerDown;
    void Advance();

private:
    BOUND(FingerDownDetector)
};

// Tells in every frame whether a finger on the screen moves or rests.
class FingerMotionDetector : public Component {
public:
    Signal<const Touch&> onFingerMove, onFingerStationary;
    void Advance();

private:
    BOUND(FingerMotionDetector)
};

// Tells when a finger leaves the screen.
class FingerUpDetector : public Component {
public:
    Signal<const Touch&> onFingerUp;
    void Advance();

private:
    BOUND(FingerUpDetector)
};

// A finger that comes over a body in space, or leaves it.
struct FingerHover {
    Touch finger;
    bool hasEntered = false;
    RayHit hit;
};

// Tells over which bodies in space a finger comes.
class FingerHoverDetector : public Component {
public:
    Signal<const FingerHover&> onFingerHover;
    void Advance();

private:
    BOUND(FingerHoverDetector)
    FingerHover last_;
};

}  // namespace engine
