/*
 * Turns gestures and the mouse wheel into zooming, dragging and clicks on tiles. HandleGesture
 * deals with the end of a gesture first; any other phase stops the glide and goes to the handler
 * for a pinch, drag or tap. A drag lives in isDragging, isDragCancelled and _dragScrollDistance,
 * from which the end of the drag derives the speed at which the map moves on.
 */
#include "core/AppState.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/roads/WorldRoadManager.h"

namespace {

constexpr float edgeOfScreenOffset = 0.035f;  // the part of the screen along each edge where no drag begins
constexpr float kMostZoom = 0.15f;            // in one frame
constexpr float kWheelZoom = 0.05f;

// Both comparisons are strict and the margin is rounded down: on a width of 1920 it is 67, so x
// must lie between 67 and 1853, both excluded.
bool IsAwayFromEdges(Vector2 point) {
    const Vector2 screen(Screen::Width(), Screen::Height()), margin = glm::floor(screen * edgeOfScreenOffset);
    return glm::all(glm::greaterThan(point, margin)) && glm::all(glm::lessThan(point, screen - margin));
}

}  // namespace

bool WorldCameraController::IsHeldByGuide() {
    return OvrenTaskManager::IsInGuide() && OvrenTaskManager::CanNotShowCity();
}

void WorldCameraController::SetTouchEnable(bool isOn) {
    if (const auto& state = AppState::GameState) state->SetTouchEnable(isOn);
}

bool WorldCameraController::IsAutoMove() const { return isDragging || !IsZero(_dragScrollDistance); }

void WorldCameraController::SetIsDragging(bool isOn) {
    isDragging = isOn;
    if (const auto world = WorldMapManager::Instance(); world && isOn) world->CancleFollowTarget();
}

bool WorldCameraController::HandleGesture(const ZNGestureEvent& gesture) {
    if (gesture.Phase == GesturePhase::End) {
        OvrenEventManager::SendMessage(EventName::EndDragScreen);
        // A drag that never had the map must not send it off with the speed of an earlier one.
        const bool wasDragging = std::exchange(isDragging, false);
        // A refusal lasts until the gesture ends, so the next drag is judged by its own starting
        // point.
        isDragCancelled = false;
        if (!gesture.Is<ZNDragEvent>()) return false;
        if (wasDragging)
            _dragVelocity = Vector3(_dragScrollDistance.x, 0, _dragScrollDistance.z) * DragScrollCoefficient;
        return true;
    }
    focusTweener.Kill();
    if (const auto* pinch = gesture.As<ZNPinchEvent>()) {
        HandlePinch(*pinch);
        return true;
    }
    if (const auto* drag = gesture.As<ZNDragEvent>()) {
        OvrenEventManager::SendMessage(EventName::StartDragScreen);
        HandleDrag(*drag);
        return true;
    }
    const auto* tap = gesture.As<ZNTapEvent>();
    return tap && HandleTap(*tap);
}

void WorldCameraController::HandlePinch(const ZNPinchEvent& pinch) {
    if (pinch.CurrentDistance <= 0) return;
    // The factor stays between 0.85 and 1.15. With a ZoomSpeed of 1, a DistanceDelta of 20 at a
    // CurrentDistance of 200 gives 0.9.
    Zoom(1 - std::clamp(ZoomSpeed * pinch.DistanceDelta / pinch.CurrentDistance, -kMostZoom, kMostZoom));
}

// A mouse has no second finger.
void WorldCameraController::TurnWheel() {
    const float steps = Input::Current().Wheel();
    if (steps == 0 || !AppState::GameState->TouchEnable() || UIManager::IsPointerOverUIObject()) return;
    // One step gives 0.95; from three steps on, the limit holds the factor at 0.85.
    Zoom(1 - std::clamp(steps * kWheelZoom, -kMostZoom, kMostZoom));
}

void WorldCameraController::HandleDrag(const ZNDragEvent& drag) {
    if (isDragging) {
        _dragVelocity = GetCameraFocus(Vector2(0)) - GetCameraFocus(drag.Delta);
        // Steps of zero aren't stored, so a finger that rests just before release still leaves the
        // last real step for the end of the drag.
        if (!IsZero(_dragVelocity)) _dragScrollDistance = _dragVelocity;
        UpdatePosition(_dragVelocity);
        return;
    }
    // During GetFTE the drag isn't marked as cancelled, so a later event of the same gesture can
    // still begin it.
    if (isDragCancelled || Model<PlayerInfoModel>()->GetFTE()) return;
    isDragCancelled = !IsAwayFromEdges(drag.Position);
    if (isDragCancelled) return;
    // The first event only begins the drag; the camera moves from the second one on.
    SetIsDragging(true);
    _dragVelocity = Vector3(0);
}

bool WorldCameraController::HandleTap(const ZNTapEvent& tap) {
    if (TouchRouter::Current().Selected()) return false;
    const RayHit hit = Physics::RayCast(camera_->ScreenRay(tap.Position));
    // A tap that hits nothing, or something outside the Terrain layer, counts as handled but sends
    // no message.
    if (!hit || hit.Object().Layer() != Layers::Find("Terrain")) return true;
    const Msg::WPoint tile = MapGridManager::Point2Grid(hit.point);
    // Roads are asked only if no entity stands on the tile. If they take the click, ClickTiledMap
    // isn't sent.
    if (!WorldNodeCacheManager::Instance()->GetOvrenEntity(tile) && WorldRoadManager::Instance()->OnMapClick(hit.point))
        return true;
    OvrenDebug::Log(fmt::format("Tap at {}, {}", hit.point.x, hit.point.z));
    OvrenEventManager::SendMessage(EventName::ClickTiledMap, Msg::Clone(tile));
    return true;
}
