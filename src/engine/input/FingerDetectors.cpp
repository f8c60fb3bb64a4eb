#include "engine/input/FingerDetectors.h"

#include "engine/render/Camera.h"

namespace engine {

BIND(FingerDownDetector)
BIND(FingerMotionDetector)
BIND(FingerUpDetector)
BIND(FingerHoverDetector)

void FingerDownDetector::Advance() {
    for (const Touch& finger : Input::Current().Touches())
        if (finger.phase == TouchPhase::Began) onFingerDown(finger);
}

void FingerMotionDetector::Advance() {
    for (const Touch& finger : Input::Current().Touches()) {
        if (finger.phase == TouchPhase::Moved) onFingerMove(finger);
        if (finger.phase == TouchPhase::Stationary) onFingerStationary(finger);
    }
}

void FingerUpDetector::Advance() {
    for (const Touch& finger : Input::Current().Touches())
        if (!finger.IsDown()) onFingerUp(finger);
}

void FingerHoverDetector::Advance() {
    const auto fingers = Input::Current().Touches();
    const auto camera = Camera::Main();
    FingerHover now;
    if (!fingers.empty() && fingers[0].IsDown() && camera) {
        const Ray ray = camera->ScreenRay(fingers[0].position);
        now = {fingers[0], true, Physics::RayCast(ray)};
    }
    if (now.hit.collider == last_.hit.collider) return;
    last_.hasEntered = false;
    if (last_.hit) onFingerHover(last_);
    last_ = now;
    if (now.hit) onFingerHover(now);
}

}  // namespace engine
