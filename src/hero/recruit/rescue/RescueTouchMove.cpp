#include "hero/recruit/rescue/RescueTouchMove.h"

#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "hero/recruit/rescue/RescueStars.h"
#include "hero/recruit/rescue/RescueUI.h"

BIND(RescueTouchMove, cameraEff, bg, cloud, star, cam, stop, camRotationMax, blockSize)

namespace {
constexpr float kFlightSpeed = 30, kFastestDrag = 150, kSwingStep = 0.05f;
constexpr double kRests = 0.1;  // seconds without movement until the finger counts as resting
constexpr Vector2 kFastestSwing{25, 10};
}  // namespace

void RescueTouchMove::OnStart() {
    cameraEff->SetActive(cameraMove);
    // The finger whose tap has opened the sky may lift in this frame. Its position is stored, so that this tap doesn't
    // turn the sky.
    lastMousePos = Input::Current().PointerPosition();
}

void RescueTouchMove::SetCameraMove() {
    cameraMove = true;
    cameraEff->SetActive(true);
}

void RescueTouchMove::OnFrame() {
    SceneObject& eye = cam->Owner();
    if (cameraMove)
        return eye.SetLocalPosition(eye.LocalPosition() + eye.Forward() * kFlightSpeed * Clock::DeltaTime());
    if (rescueUI) FindStar();
    if (const auto touches = Input::Current().Touches(); !touches.empty()) {
        const Touch& finger = touches[0];
        if (finger.IsStill())
            lastMousePos = finger.position;  // a touch that may still become a tap doesn't turn the sky
        else if (finger.position != lastMousePos)
            OnMoved(finger.position);
        if (finger.phase == TouchPhase::Ended) {
            // If the finger was still moving when it lifted, the sky swings on and slows down.
            if (!isStopAnim && Clock::RealTime() - movedAt_ < kRests) StartSwing();
            isStay = false;
        }
    }
    if (isStopAnim) Swing();
}

void RescueTouchMove::FindStar() {
    const RayHit hit = Physics::RayCast({cam->Owner().Position(), cam->Owner().Forward()}, cam->farthest);
    if (!hit) return rescueUI->HideDetails();
    if (hit.Object().Tag() != "RescueMapStar") return;
    std::exchange(ftueCb, {})();
    if (lastStar) lastStar->recTransform = nullptr;
    lastStar = hit.Object().GetComponent<RescueUIFollowTarget>();
    if (!lastStar->effectItem) return;
    lastStar->recTransform = rescueUI->ShowDetails(*lastStar->effectItem);
    lastStar->camera = cam;
    lastStar->ActiveOpenEffect();
}

void RescueTouchMove::OnMoved(Vector2 pointer) {
    const Vector2 moved = glm::min(pointer - std::exchange(lastMousePos, pointer), Vector2(kFastestDrag));
    if (std::abs(moved.x) <= blockSize && std::abs(moved.y) <= blockSize) {
        if (isStay || isStopAnim) return;
        isStay = true;
        return StartSwing();
    }
    delta_ = moved;
    movedAt_ = Clock::RealTime();
    isStay = isStopAnim = false;
    MoveItem(1);
    MoveCamera(1);
}

void RescueTouchMove::StartSwing() {
    isStopAnim = true;
    stopTime = 1;
}

void RescueTouchMove::Swing() {
    stopTime = std::max(stopTime - kSwingStep, 0.0f);
    isStopAnim = stopTime > 0;
    delta_ = glm::clamp(delta_, -kFastestSwing, kFastestSwing);
    MoveItem(stop.At(stopTime));
    MoveCamera(stop.At(stopTime));
    if (!isStopAnim) delta_ = Vector2(0);
}

void RescueTouchMove::MoveItem(float baseSpeed) {
    for (const auto& [layer, speed] :
         {std::pair(bg, bgSpeed), std::pair(cloud, cloudSpeed), std::pair(star, starSpeed)})
        if (layer) layer->SetRotation(FromAngles({0, delta_.x * speed * baseSpeed, 0}) * layer->Rotation());
}

// Tilts the camera when the finger moves up or down, as long as the angle stays below camRotationMax.
void RescueTouchMove::MoveCamera(float baseSpeed) {
    const Quaternion tilted = FromAngles({delta_.y * camSpeed * baseSpeed, 0, 0}) * cam->Owner().Rotation();
    if (std::abs(std::remainder(ToAngles(tilted).x, 360.0f)) < camRotationMax) cam->Owner().SetRotation(tilted);
}
