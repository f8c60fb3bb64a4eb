#include "core/EntityTouchController.h"

#include "core/AudioManager.h"
#include "core/ZNTouchDelegate.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

BIND(EntityTouchController, layers)

void EntityTouchController::OnCreate() {
    instance_ = this;
    _interactibleMask = Layers::Mask("Entities");
    for (const std::string& layer : layers) _interactibleMask |= Layers::Mask(layer);
}

std::vector<RayHit> EntityTouchController::HitsOf(const ZNGestureEvent& gesture) const {
    const auto camera = Camera::Main();
    if (!camera) return {};
    return Physics::RayCastAll(camera->ScreenRay(gesture.Position), Physics::kUnlimited, _interactibleMask);
}

bool EntityTouchController::HandleGesture(const ZNGestureEvent& gesture) {
    if (gesture.Is<ZNDragEvent>() || gesture.Is<ZNPinchEvent>()) return false;
    // Skips hits whose object no longer exists: the object in front may have destroyed it when it was touched.
    return std::ranges::any_of(HitsOf(gesture),
                               [&](const RayHit& hit) { return hit && HandleGestureOnObject(gesture, hit.Object()); });
}

bool EntityTouchController::HandleGestureOnObject(const ZNGestureEvent& gesture, const SceneObject& object) {
    const auto delegate = object.GetComponent<ZNTouchDelegate>();
    if (!delegate) return false;
    const bool isThing = delegate->Type != TouchDelegateType::ground;
    const bool isTaken = delegate->OnTouch(gesture);
    if (isTaken && isThing && gesture.Is<ZNTapEvent>()) AudioManager::AnswerTouch(AudioManager::BtnNormalSound);
    return isTaken;
}

std::vector<RayHit> EntityTouchController::HitsOfFinger(const ZNGestureEvent& gesture) {
    if (gesture.Phase == GesturePhase::End || gesture.Is<ZNPinchEvent>() || gesture.Is<ZNFingerHoverEvent>()) return {};
    return Instance()->HitsOf(gesture);
}

bool EntityTouchController::GestureHitsAnyObject(const ZNGestureEvent& gesture) {
    return !HitsOfFinger(gesture).empty();
}

bool EntityTouchController::GestureHitsObject(const ZNGestureEvent& gesture, const SceneObject& object) {
    return std::ranges::any_of(HitsOfFinger(gesture), [&](const RayHit& hit) { return &hit.Object() == &object; });
}
