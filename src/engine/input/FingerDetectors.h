#pragma once
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"

namespace engine {

// These components report what single fingers do, anywhere on the screen. InputSystem calls `Advance` once a frame.

// Reports when a finger touches the screen.
class FingerDownDetector : public Component {
public:
    Signal<const Touch&> onFingerDown;
    void Advance();

private:
    BOUND(FingerDownDetector)
};

// Reports in each frame whether a finger on the screen moves or rests.
class FingerMotionDetector : public Component {
public:
    Signal<const Touch&> onFingerMove, onFingerStationary;
    void Advance();

private:
    BOUND(FingerMotionDetector)
};

// Reports when a finger leaves the screen.
class FingerUpDetector : public Component {
public:
    Signal<const Touch&> onFingerUp;
    void Advance();

private:
    BOUND(FingerUpDetector)
};

// A finger that has entered or left an object of the 3D scene.
struct FingerHover {
    Touch finger;
    bool hasEntered = false;
    RayHit hit;
};

// Reports when the first finger enters or leaves an object of the 3D scene. Only patches use it, which
// can give ZNTouchManager detectors of its own.
class FingerHoverDetector : public Component {
public:
    Signal<const FingerHover&> onFingerHover;
    void Advance();

private:
    BOUND(FingerHoverDetector)
    FingerHover last_;
};

}  // namespace engine
