#include "core/EntityTouchController.h"

#include "core/OvrenEntityRep.h"
#include "core/ZNGestureEvent.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

static std::vector<RayHit> HitsOf(const ZNGestureEvent& gesture) {
    const auto camera = Camera::Main();
    if (!camera) return {};
    return Physics::RayCastAll(camera->ScreenRay(gesture.Position), Physics::kUnlimited, Layers::Mask("Entities"));
}

bool EntityTouchController::HandleGesture(const ZNGestureEvent& gesture) {
    if (gesture.Is<ZNDragEvent>() || gesture.Is<ZNPinchEvent>()) return false;
    for (const RayHit& hit : HitsOf(gesture)) {
        if (!hit) continue;  // the one before it has taken it away
        const auto thing = hit.Object().GetComponent<OvrenEntityRep>();
        if (thing && thing->IsActive() && thing->OnTouch(gesture)) return true;
    }
    return false;
}

bool EntityTouchController::GestureHitsAnyObject(const ZNGestureEvent& gesture) {
    return gesture.Phase != GesturePhase::End && !gesture.Is<ZNPinchEvent>() && !HitsOf(gesture).empty();
}

bool EntityTouchController::GestureHitsObject(const ZNGestureEvent& gesture, const SceneObject& object) {
    if (gesture.Phase == GesturePhase::End || gesture.Is<ZNPinchEvent>()) return false;
    return std::ranges::any_of(HitsOf(gesture), [&](const RayHit& hit) { return &hit.Object() == &object; });
}
