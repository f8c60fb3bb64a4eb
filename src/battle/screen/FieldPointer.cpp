/*
 * Turns a touch into a place on the battlefield, by a ray from the camera through the finger, and
 * creates the marks shown there.
 */
#include "battle/screen/FieldPointer.h"

#include "battle/field/BattleNames.h"
#include "battle/screen/CameraController.h"
#include "content/AssetManager.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

Vector3 FieldPointer::GetHitPosition(Vector2 screenPoint) {
    const auto hits = Physics::RayCastAll(CameraController::Instance()->camera->ScreenRay(screenPoint));
    // Checks every hit, so that a unit in front of the ground doesn't hide it.
    for (const RayHit& hit : hits)
        if (hit.Object().Tag() == "Terrain") return hit.point;
    return hits.empty() ? Vector3(0) : Vector3(screenPoint, 0);
}

bool FieldPointer::IsOver(const SceneObject& control, const PointerEvent& event) {
    // A touch without a target is over no control.
    return event.target && event.target->IsInside(control);
}

Handle<SceneObject> FieldPointer::CreateMark(std::string_view name, const Handle<SceneObject>& parent) {
    return BattleNames::Create(name, AssetManager::Art_NormalEffect_Path, parent);
}
