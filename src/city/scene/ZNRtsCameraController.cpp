/*
 * Adds limits, starting places and movement events to GroundCamera, and lets a single camera work
 * over the city. The first instance to start registers itself; a later one destroys itself, and
 * its late frames do nothing.
 */
#include "city/scene/ZNRtsCameraController.h"

#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/SceneCover.h"

BIND(ZNRtsCameraController)

// Limits how far the camera may move, unless the scene's XML file has its own limits.
void ZNRtsCameraController::OnCreate() {
    GroundCamera::OnCreate();
    if (SpaceLimitMax == SpaceLimitMin) SetSpaceLimit({-35, -17, 0}, {30, 28, 0});
}

void ZNRtsCameraController::OnStart() {
    if (instance_) {
        OvrenDebug::LogError("Destroying duplicate camera instances when loading multiple scenes... " + Name());
        return Owner().Destroy();
    }
    // From now on OnLateFrame moves this camera; until then it does nothing.
    instance_ = this;
    SceneCover::SetCityCamera(camera_);
    Begin();
}

void ZNRtsCameraController::OnLateFrame() {
    if (instance_.Get() == this) GroundCamera::OnLateFrame();
}

void ZNRtsCameraController::BeginAt(Vector3 position) {
    Owner().SetPosition(position);
    Begin();
}

void ZNRtsCameraController::setTransformPosition(Vector3 position) {
    // Otherwise the rest of a drag could carry the camera away from its new place.
    _dragVelocity = Vector3(0);
    Owner().SetPosition(position);
}

void ZNRtsCameraController::SetSpaceLimit(Vector3 min, Vector3 max) {
    SpaceLimitMin = min;
    SpaceLimitMax = max;
}

bool ZNRtsCameraController::MayDrag() const {
    const auto player = Model<PlayerInfoModel>();
    // Dragging is allowed as long as there is no player data; after that, either of the two flags
    // forbids it.
    return !player || !player->GetPlayerInfo() || (!player->GetFTE() && !player->InOpeningFtue);
}

void ZNRtsCameraController::AnnounceMove(bool isFlying, bool isDragged) {
    const bool isBoth = isFlying && isDragged;
    if ((isFlying || isDragged) && !isStartDragging) {
        isStartDragging = true;
        if (isBoth) OvrenEventManager::SendMessage(EventName::StartCameraMove, true);
    } else if (isStartDragging && !isBoth) {
        isStartDragging = false;
        OvrenEventManager::SendMessage(EventName::EndCameraMove);
    }
}
