#include "core/CameraHelper.h"

#include "core/OvrenEventManager.h"
#include "engine/motion/TweenAnimation.h"

BIND(CameraHelper, cameraTween, OnUpdate, OnRewindHandle)

void CameraHelper::OnStart() {
    if (!cameraTween) cameraTween = GetComponent<TweenAnimation>();
    OvrenEventManager::RegisterMessage(EventName::WorldCameraMoveHelp, this, &CameraHelper::moveTo);
    Owner().SetLocalPosition(Vector3(0));
}

void CameraHelper::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::WorldCameraMoveHelp, this, &CameraHelper::moveTo);
}

void CameraHelper::moveTo(const Value& offset) {
    const auto way = offset.As<Vector3>();
    way == Vector3(0) ? CameraAnimatorBack() : CamerMoveTowards(way);
}

void CameraHelper::CamerMoveTowards(Vector3 offset) {
    endPos = offset;
    if (!cameraTween) return;
    cameraTween->kind = TweenAnimation::Kind::MoveLocal;
    cameraTween->to = {offset.x, offset.y, offset.z};
    cameraTween->Rebuild();
    cameraTween->PlayForwards();
}

void CameraHelper::CameraAnimatorBack() {
    Owner().SetLocalPosition(endPos);
    if (cameraTween) cameraTween->PlayBackwards();
    endPos = Vector3(0);
}

void CameraHelper::OnUpdate() { SetFollowOffset(Owner().LocalPosition()); }
void CameraHelper::OnRewindHandle() { SetFollowOffset(endPos); }
