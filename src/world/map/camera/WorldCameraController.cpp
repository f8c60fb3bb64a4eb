/*
 * Keeps the camera on a followed object, reports its movement and the tile in the middle of the
 * screen, limits the area it may move in, and turns taps into events. OnFrame places the camera at
 * the followed target; after the base class's late frame, AnnounceCenter compares the middle tile
 * with the last one announced. Moves only set bCameraMove, so several moves in one frame cause at
 * most one CenterChange.
 */
#include "world/map/camera/WorldCameraController.h"

#include "core/CameraHelper.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/SceneCover.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/roads/WorldRoadManager.h"

BIND(WorldCameraController, SpaceLimitMaxOffset, SpaceLimitMinOffset)

void WorldCameraController::OnCreate() {
    GroundCamera::OnCreate();
    wheelZoom_ = 0.3f;  // the mouse wheel zooms faster than in the city, because the camera rises higher
    mCurCamerGrid = MakeRef<Msg::WPoint>();
    InitOrginSpaceLimit();
}

void WorldCameraController::OnStart() {
    // The first camera stays in instance_. A later one leaves before the registrations below,
    // which would otherwise refer to an object that is being destroyed.
    if (instance_) {
        OvrenDebug::LogError("Destroying duplicate camera instances when loading multiple scenes... " + Name());
        SetEnabled(false);
        return Owner().Destroy();
    }
    instance_ = this;
    Begin();
    SceneCover::SetWorldCamera(camera_);
    CameraHelper::SetFollowOffset = {this, [this](Vector3 offset) { followOffset = offset; }};
}

// ---- A frame ----

void WorldCameraController::OnFrame() {
    // A running glide moves the camera itself, so following waits until it has ended.
    if (!FollowTarget || IsFocusActive()) return;
    if (!FollowTarget->IsActive()) return SetFollowTarget(nullptr);
    SetPosition(FollowTarget->Position() + FollowedTargetDis());
}

void WorldCameraController::OnLateFrame() {
    GroundCamera::OnLateFrame();
    AnnounceCenter();
}

// Flying and dragging count as one movement. For a resting camera, the calls (true, false),
// (false, true), (false, false) send StartCameraMove at the first and EndCameraMove at the last.
void WorldCameraController::AnnounceMove(bool isFlying, bool isDragged) {
    const bool isMoving = isFlying || isDragged;
    if (std::exchange(isStartDragging, isMoving) != isMoving)
        OvrenEventManager::SendMessage(isMoving ? EventName::StartCameraMove : EventName::EndCameraMove);
}

void WorldCameraController::AnnounceCenter() {
    if (!std::exchange(bCameraMove, false)) return;
    const Msg::WPoint center = GetCurCamerGrid();
    if (center.x == mCurCamerGrid->x && center.y == mCurCamerGrid->y) return;
    *mCurCamerGrid = center;
    OvrenEventManager::SendMessage(EventName::CenterChange, mCurCamerGrid);
}

// ---- The place that the camera looks at ----

Msg::WPoint WorldCameraController::GetCurCamerGrid() const { return MapGridManager::Point2Grid(CameraGridPosition()); }

// The offset's y equals the camera's height, so the result lies at y = 0.
Vector3 WorldCameraController::CameraGridPosition() const { return Owner().Position() - GetCameraOffset(); }

// Stretches the view direction until it spans the camera's height. With height 200 and forward (0,
// -0.8, 0.6) the factor is -250 and the offset (0, 200, -150). The camera must not look level, or
// forward.y would be 0.
Vector3 WorldCameraController::GetCameraOffset() const {
    const Vector3 forward = Owner().Forward();
    return forward * (Owner().Position().y / forward.y);
}

// ---- Limits ----

void WorldCameraController::InitOrginSpaceLimit() {
    // The limits are the map's lower left corner, and a point one tile before its upper right corner.
    const auto corner = [](int tile) {
        // One number serves both axes, which relies on a square map whose corner has equal
        // coordinates.
        const float place = MapGridManager::Grid2Point(tile, tile).x - MapGridManager::PixelGridW / 2;
        return Vector3(place, place, 0);
    };
    SetorginSpaceLimit(corner(MapGridManager::GetMapSize() - 1), corner(0));
}

// Applies the new limits at once, which also ends a temporary area set by SetSpaceLimit.
void WorldCameraController::SetorginSpaceLimit(Vector3 max, Vector3 min) {
    orginSpaceLimitMax = max + SpaceLimitMaxOffset;
    orginSpaceLimitMin = min + SpaceLimitMinOffset;
    ResetSpaceLimit();
}

void WorldCameraController::SetSpaceLimit(Vector3 max, Vector3 min) {
    SpaceLimitMax = max;
    SpaceLimitMin = min;
}

void WorldCameraController::ResetSpaceLimit() { SetSpaceLimit(orginSpaceLimitMax, orginSpaceLimitMin); }

// ---- Fingers ----

bool WorldCameraController::MayDrag() const { return !Model<PlayerInfoModel>()->GetFTE(); }

// Without this, OnFrame would put the camera back at the followed target while the player drags.
void WorldCameraController::OnDragBegins() {
    if (const auto world = WorldMapManager::Instance()) world->CancleFollowTarget();
}

bool WorldCameraController::HandleTap(const ZNTapEvent& tap) {
    // The only case that returns false; later exits return true, even if the ray misses the
    // ground.
    if (TouchRouter::Current().Selected()) return false;
    if (TouchRouter::Current().HasTappedBody()) return true;
    const RayHit hit = Physics::RayCast(camera_->ScreenRay(tap.Position), Physics::kUnlimited, Layers::Mask("Terrain"));
    if (!hit) return true;
    const Msg::WPoint tile = MapGridManager::Point2Grid(hit.point);
    // A node on the tile goes before the marches: OnMapClick is asked only where no node stands,
    // and if it returns true, no ClickTiledMap is sent.
    if (!WorldNodeCacheManager::Instance()->GetOvrenEntity(tile) && WorldRoadManager::Instance()->OnMapClick(hit.point))
        return true;
    OvrenDebug::Log(fmt::format("Tap at {}, {}", hit.point.x, hit.point.z));
    OvrenEventManager::SendMessage(EventName::ClickTiledMap, Msg::Clone(tile));
    return true;
}
