/*
 * Moves and zooms the battle camera over the ground, on its own or by finger. Each frame picks one
 * source of movement: a glide to a place, then a zoom towards a target, then the player's zoom,
 * and otherwise a drag together with a followed target. Afterwards the coasting, the zoom and the
 * nearness are smoothed in every case. The object itself moves through SetCameraPosition, which
 * marks the frame so that OnLateFrame can announce a new map cell. Nearness instead shifts the
 * camera inside that object, between two local places.
 */
#include "battle/screen/CameraController.h"

#include <glm/common.hpp>

#include "core/OvrenEventManager.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

BIND(CameraController, camera, minXValue, maxXValue, minYValue, maxYValue, minZoomY, maxZoomY, moveSpeed, zoomSpeed,
     cameraDeccelerationTime, DragScrollCoefficient, smoothZoom, LayerIndex, defaultZoomY, zoomSpeedFixOther,
     rtsMoveSpeed, mapOffset, mapScale, nearestPlace)

namespace {

constexpr float kUsualRatio = 16.f / 9;
// Middle of the zoom scale from 0 to 1: smaller values zoom out, greater ones zoom in, and the
// zoom comes to rest here.
constexpr float kNeutral = 0.5f;
// Longest time for which a single frame moves the camera, in seconds. Without this limit, a stutter would throw the
// camera.
constexpr float kLongestFrame = 0.1f;
// Compared with the step of a frame, not with the way that is left.
constexpr float kArrived = 0.1f;
constexpr float kZoomStep = 40;
constexpr float kWheelZoom = 0.35f;  // zoom for one step of the mouse wheel

constexpr float zoomSpeedFix = 4;
constexpr float minZoomRatio = 0.1f, maxZoomRatio = 180;
constexpr float kGridSize = 200, kLongestRay = 1000, kLevel = 1e-5f;
constexpr int kFramingSteps = 6;
constexpr float kFramingStep = 0.8f;  // share of the way that one of these steps moves up or down in the picture
// The search halves a range of 1 until it is no wider than this, which takes seven halvings
// (1/128).
constexpr float kNearnessStep = 0.01f;
constexpr float kCornerEdge = 0.08f;  // width of the slope beside a room's corner; a share of the picture
constexpr float kBelow = 0.45f;  // where a low subject stands: 0 is the middle of the room's height, 0.5 its lower edge
constexpr float kFarthestBeside = 0.05f;  // how far `middle` may be beside the room's middle; a share of the picture
constexpr float kSlowest = 1e-3f;         // units a second; below this speed, the camera's glide is over

}  // namespace

void CameraController::OnCreate() {
    instance_ = this;
    mCurCamerGrid = MakeRef<Msg::WPoint>();
    if (!camera) camera = GetComponentInChildren<Camera>();
    // The camera's place at creation counts as nearness 0, so this must be read before
    // SmoothNearness first moves the camera.
    farthestPlace = camera->Owner().LocalPosition();
}

void CameraController::OnStart() {
    camera->drawsDepthTexture = true;
    // A narrower screen, such as a tablet's, shows a little less of the road, or the fighters would be tiny on it.
    const Vector2 size = camera->PixelSize();
    // A 4:3 screen gives 16/9 * 3/4 = 1.33 and a root of about 1.15. The root makes up for only a
    // part of the lost width. Screens of 16:9 or wider stay at 1.
    const float more = std::sqrt(std::max(kUsualRatio * size.y / size.x, 1.f));
    // The visible height grows with the tangent of half the angle, not with the angle, so the
    // factor applies to the tangent: 60 degrees become about 67 on a 4:3 screen.
    camera->fieldOfView = 2 * std::atan(more * std::tan(camera->fieldOfView / 2 * kDegrees)) / kDegrees;
}

void CameraController::OnFrame() {
    if (PauseUpdateFlag) return;
    // ZoomForwardTarget sets both flags, so the glide has to end before its zoom begins. Neither
    // reads the fingers meanwhile.
    if (isMoving) {
        Glide();
    } else if (bZoomTowardTarget) {
        ZoomTowardTarget();
    } else if (!ReadZoom()) {
        // Stopping the finger control blocks only drags; zooming still works. Follow comes last
        // because it sets the position outright, so a followed target wins over a drag.
        if (!StopFingerCtrl) ReadDrag();
        Follow();
    }
    const float time = std::min(Clock::DeltaTime(), kLongestFrame);
    Coast(time);
    SmoothZoom(time);
    SmoothNearness(time);
}

void CameraController::SetCameraPosition(Vector3 place) {
    Owner().SetPosition(place);
    bCameraMove = true;
}

// ---- The place that the camera looks at ----

void CameraController::OnLateFrame() {
    // Clearing the flag here means that several moves in a frame lead to one check, and that a
    // resting camera costs nothing.
    if (!std::exchange(bCameraMove, false)) return;
    const Msg::WPoint cell = Point2Grid(CameraGridPosition());
    if (cell.x == mCurCamerGrid->x && cell.y == mCurCamerGrid->y) return;
    *mCurCamerGrid = cell;
    OvrenEventManager::SendMessage(EventName::CenterChange, mCurCamerGrid);
}

// Returns the way from the point on the ground that is looked at up to the camera. At height 10
// with the direction (0, -0.8, 0.6), the factor is -12.5 and the result (0, 10, -7.5). A level
// view never meets the ground, so it gives zero instead of a huge quotient.
Vector3 CameraController::GetCameraOffset() const {
    const Vector3 forward = Owner().Forward();
    return std::abs(forward.y) < kLevel ? Vector3(0) : forward * (CameraPosition().y / forward.y);
}

Msg::WPoint CameraController::Point2Grid(Vector3 point) const {
    return {.x = static_cast<int>((point.x - mapOffset.x) * mapScale / kGridSize),
            .y = static_cast<int>((point.z - mapOffset.y) * mapScale / kGridSize)};
}

// Returns the corner of the cell where Point2Grid begins to count it, not its middle: with a scale
// of 1 and no offset, cell 2 gives 400.
Vector3 CameraController::Grid2Point(int GridX, int GridY) const {
    const Vector2 place = Vector2(GridX, GridY) * kGridSize / mapScale + mapOffset;
    return {place.x, 0, place.y};
}

void CameraController::TestRay(const Ray& ray, Vector3 hit) {
    const Vector3 level = ray.MeetPlane(Vector3(0), {0, 1, 0}).value_or(Vector3(0));
    LogError("the ray hits at {} {} {}, and is level at {} {}", hit.x, hit.y, hit.z, level.x, level.z);
}

// ---- By itself ----

void CameraController::MoveCameraDirect(Vector3 place) {
    // Adding the offset to the ground place keeps the height and the angle, and puts that place in
    // the line of sight at once, without a glide.
    SetCameraPosition(Vector3(place.x, 0, place.z) + GetCameraOffset());
}

void CameraController::MoveCameraDirect(const Msg::WPoint& tile) { MoveCameraDirect(MapGridManager::Grid2Point(tile)); }

void CameraController::ZoomForwardTarget(const Handle<SceneObject>& target) {
    if (!target) return;
    MoveCamera(target->Position());
    bZoomTowardTarget = true;
}

// Only glides to the target, and calls off a zoom that ZoomForwardTarget has left waiting.
void CameraController::ZoomBackByTarget(const Handle<SceneObject>& target) {
    if (!target) return;
    MoveCamera(target->Position());
    bZoomTowardTarget = false;
}

// Each frame covers a share of the height above defaultZoomY, so the zoom slows down towards its
// end. With a divisor of 4, a height of 20 above it gives a step of 5, and the zoom ends once less
// than 0.4 was left.
void CameraController::ZoomTowardTarget() {
    const float step =
        (CameraPosition().y - defaultZoomY) / (Clock::TimeScale() == 1 ? zoomSpeedFix : zoomSpeedFixOther);
    SetCameraPosition(CameraPosition() + camera->Owner().Forward() * step);
    if (step < kArrived) bZoomTowardTarget = false;
}

void CameraController::ZoomFov(float delta) {
    float& size = camera->isOrthographic ? camera->orthographicSize : camera->fieldOfView;
    size = std::clamp(size + zoomSpeed * delta, minZoomRatio, maxZoomRatio);
}

void CameraController::MoveCamera(Vector3 place) {
    mTargetPosition = {place.x, 0, place.z};
    isMoving = true;
}

// The step is the distance divided by rtsMoveSpeed, so a greater value makes the glide slower.
// With 5, a distance of 10 gives a step of 2, then 1.6 for the remaining 8.
void CameraController::Glide() {
    const Vector3 from = Owner().Position();
    const float step = glm::length(mTargetPosition - from) / rtsMoveSpeed;
    SetCameraPosition(MoveTowards(from, mTargetPosition, step));
    if (step < kArrived) isMoving = false;
}

void CameraController::SetFollowTarget(const Handle<SceneObject>& target) {
    if (target == FollowTarget) return;
    FollowTarget = target;
    followOffset = Vector3(0);
    // Keeping the present distance prevents a jump when following begins. A repeated call with the
    // same target returns earlier and so keeps the offset gathered since.
    followedTargetDis = target ? Owner().Position() - target->Position() : Vector3(0);
}

void CameraController::Follow() {
    if (!FollowTarget) return;
    if (FollowTarget->IsActiveInScene())
        SetCameraPosition(FollowTarget->Position() + followedTargetDis + followOffset);
    else
        SetFollowTarget(nullptr);
}

// ---- Fingers ----

// Reads how far the player zooms with two fingers or the mouse wheel. Returns whether the player zooms; then fingers
// don't drag the camera in this frame.
bool CameraController::ReadZoom() {
    if (bCameraFiledGoBack) return false;
    const Input& input = Input::Current();
    const auto touches = input.Touches();
    float wanted = 0;
    if (touches.size() == 2) {
        const Vector2 now = touches[0].position - touches[1].position;
        // Taking back both fingers' last movements gives their gap in the previous frame.
        const Vector2 before = now - touches[0].delta + touches[1].delta;
        const float change = glm::length(now) - glm::length(before);
        // Two resting fingers don't count as a zoom, so the first of them may still drag.
        if (std::abs(change) <= 0.1f) return false;
        // This equals a fifth of the root of the change, up to 1. A gap that grows by 9 gives 0.6
        // and a wanted zoom of 0.8; one that shrinks by 9 gives 0.2. From 25 on, the strength is
        // full.
        const float strength = std::clamp((std::sqrt(std::abs(change)) + 5) * 0.2f - 1, 0.f, 1.f);
        wanted = (std::copysign(strength, change) + 1) * kNeutral;
    } else if (input.Wheel() != 0 && !UIManager::IsPointerOverUIObject()) {
        wanted = std::clamp(kNeutral + input.Wheel() * kWheelZoom, 0.f, 1.f);
    } else {
        return false;
    }
    zoomTarget = wanted;
    // A finger that stays down after a zoom doesn't drag, because only a new touch sets mouseDown
    // again.
    mouseDown = isDragging = false;
    return true;
}

// Drags the camera. The drag pauses while the finger is over a card or a button, and doesn't end if the finger lifts
// there.
void CameraController::ReadDrag() {
    const auto touches = Input::Current().Touches();
    if (touches.empty()) return;
    const Touch& finger = touches[0];
    const bool isOverGround = !UIManager::IsPointerOverUIObject();
    if (finger.phase == TouchPhase::Began) {
        mouseDown = isOverGround;
        curMousePosition = finger.position;
        // Any new touch stops the coasting, even one on a card.
        _dragScrollDistance = Vector3(0);
        dragSpeed_.Begin();
    }
    if (!isOverGround) return;
    // A finger that lifts may have moved in the same frame, and this last stretch counts, too.
    if (mouseDown && (finger.IsDown() || finger.position != curMousePosition)) FollowFinger(finger);
    if (!finger.IsDown()) mouseDown = isDragging = false;
}

void CameraController::FollowFinger(const Touch& finger) {
    if (finger.IsStill()) return;
    // A drag's first frame sets the starting point back by the pull alone, so the rays below
    // measure just that pull.
    if (!std::exchange(isDragging, true))
        curMousePosition = finger.position - FirstPull(finger.position - finger.pressPosition, finger.delta);
    const auto groundAt = [this](Vector2 point) {
        return Physics::RayCast(camera->ScreenRay(point), kLongestRay, 1u << (LayerIndex & 31));
    };
    const RayHit from = groundAt(curMousePosition), to = groundAt(finger.position);
    // Stored before the check, so that a finger which has missed the ground for a while doesn't
    // make the camera jump afterwards.
    curMousePosition = finger.position;
    if (!from || !to) return;
    dragSpeed_.Add(to.point - from.point);
    // Despite its name, this is a speed: Coast multiplies it by the time of the frame.
    if (!IsEditorMode) _dragScrollDistance = dragSpeed_.Get() * DragScrollCoefficient;
    Pull(to.point - from.point);
}

bool CameraController::IsAutoMove() const { return isDragging || glm::length(_dragScrollDistance) >= kSlowest; }

void CameraController::ScreenPanDirect(Vector2 cur, Vector2 last) {
    SetCameraPosition(CameraPosition() - Vector3(cur.x - last.x, 0, cur.y - last.y) * zoomSpeed);
}

// Moves the camera against the finger's movement, so that the ground follows the finger.
void CameraController::Pull(Vector3 step) {
    const Vector3 place = Owner().Position() - Vector3(step.x, 0, step.z) * moveSpeed;
    // The limits named Y apply to z, as the ground is level. The height passes unchanged.
    SetCameraPosition({std::clamp(place.x, minXValue, maxXValue), place.y, std::clamp(place.z, minYValue, maxYValue)});
}

void CameraController::Coast(float time) {
    // Coasting begins when the drag ends. The speed only approaches zero, so IsAutoMove cuts it
    // off at kSlowest.
    if (isDragging || !IsAutoMove() || time <= 0) return;
    _dragScrollDistance = SmoothDamp(_dragScrollDistance, Vector3(0), _dragAcceleration, cameraDeccelerationTime, time);
    Pull(_dragScrollDistance * time);
}

void CameraController::SmoothZoom(float time) {
    if (time <= 0) return;
    zoomRatio = SmoothDamp(zoomRatio, zoomTarget, zoomVelocity, smoothZoom, time);
    // The target sinks back to neutral by itself, so a single turn of the wheel fades out. A frame
    // of 0.02 seconds takes a fifth of the way.
    zoomTarget = std::lerp(zoomTarget, kNeutral, std::min(time * 10, 1.f));
    if (std::abs(zoomRatio - kNeutral) <= 0.001f) {
        zoomVelocity = 0;
        return;
    }
    ZoomForward((zoomRatio - kNeutral) * kZoomStep);
}

void CameraController::ZoomForward(float delta) {
    const Vector3 place = CameraPosition() + camera->Owner().Forward() * delta * zoomSpeed;
    // SetNearness may have lowered the camera already. It must not sink into the ground.
    const float lowered = farthestPlace.y - camera->Owner().LocalPosition().y;
    // Zooming out ignores the lower limit, so that a camera below it can get away. A step that
    // would cross a limit is dropped, not shortened.
    if ((delta < 0 || place.y - lowered > minZoomY) && place.y < maxZoomY) SetCameraPosition(place);
}

void CameraController::SetNearness(float wanted, float seconds) {
    wantedNearness = std::clamp(wanted, 0.f, 1.f);
    nearnessTime = seconds;
}

// Finds the place where the subject fits the room best at this nearness, without moving anything.
// A size up to 1 means that it fits. The subject needs at least one point.
CameraController::Framing CameraController::Frame(const Subject& subject, const Room& room, float atNearness) const {
    const Quaternion turn = camera->Owner().Rotation();
    const Vector3 right = turn * Vector3(1, 0, 0), up = turn * Vector3(0, 1, 0), forward = turn * Vector3(0, 0, 1);
    const Vector3 eye = glm::mix(farthestPlace, nearestPlace, atNearness);
    const float height = 2 * std::tan(camera->fieldOfView / 2 * kDegrees);
    // This is the picture's size at a distance of 1. Dividing by depth times picture turns a point
    // into shares of the picture, with 0 in the middle and 0.5 at the edges.
    const Vector2 pixels = camera->PixelSize(), picture{height * pixels.x / pixels.y, height};
    const auto& [area, corner, lowest] = room;
    const Vector2 middle = Vector2(area.x, area.y) + Vector2(area.width, area.height) / 2.f - 0.5f;
    const auto& points = subject.points;

    Framing framing;
    Vector3 subjectMiddle(0);
    for (const Vector3 point : points) subjectMiddle += point / static_cast<float>(points.size());
    framing.place = {subjectMiddle.x, 0, subjectMiddle.z};
    // A step moves the points to the middle as if all were equally far away. So it takes a few.
    for (int step = 0; step < kFramingSteps; ++step) {
        Vector2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
        // The limit keeps points beside or behind the camera from causing a division by zero or a
        // mirrored result.
        const float distance = std::max(glm::dot(subjectMiddle - framing.place - eye, forward), camera->nearest);
        const auto see = [&](Vector3 point) {
            const Vector3 way = point - framing.place - eye;
            const float depth = std::max(glm::dot(way, forward), camera->nearest);
            return Vector2(glm::dot(way, right), glm::dot(way, up)) / (depth * picture);
        };
        for (const Vector3 point : points) {
            const Vector2 seen = see(point);
            const float beside = std::clamp((seen.x + 0.5f - corner) / kCornerEdge, 0.f, 1.f);
            // Right of the corner, the room's floor is `lowest` instead of area.y. Raising the
            // point by the difference lets one rectangle serve for both parts: with 0.3 and 0.1,
            // it counts as 0.2 higher. The slope avoids a jump when a point crosses the corner.
            low = glm::min(low, seen + Vector2(0, beside * (area.y - lowest)));
            high = glm::max(high, seen);
        }
        Vector2 center = (low + high) / 2.f;
        if (subject.middle) {
            const float wanted = see(*subject.middle).x;
            center.x = std::clamp(center.x, wanted - kFarthestBeside, wanted + kFarthestBeside);
        }
        // The center may have been shifted, so the longer side counts. For points from 0 to 0.4
        // and a center of 0.1, half is 0.3, not 0.2.
        const Vector2 half = glm::max(high - center, center - low);
        framing.size = 2 * std::max(half.x / area.width, half.y / area.height);
        const float spare = std::max(area.height - 2 * half.y, 0.f);
        // Converts shares of the picture into units at the subject's distance. A subject with
        // spare height is set lower by a part of it; one that fills the room is centered.
        const Vector2 slip =
            (center - middle + Vector2(0, kBelow * spare)) * distance * picture * Vector2(1, kFramingStep);
        // Solves two equations for a step along the ground whose parts along `right` and `up`
        // equal the slip. The view must not be level, or `up` has no part along the ground and the
        // scale is 0.
        const float scale = right.x * up.z - right.z * up.x;
        framing.place += Vector3(slip.x * up.z - slip.y * right.z, 0, slip.y * right.x - slip.x * up.x) / scale;
    }
    return framing;
}

float CameraController::FindNearness(const Subject& subject, const Room& room) const {
    // `fits` is the greatest nearness known to fit, or 0, which is returned untested if nothing
    // fits. The search relies on the size growing with nearness.
    float fits = 0, tooNear = 1;
    if (Frame(subject, room, tooNear).size <= 1) return tooNear;
    while (tooNear - fits > kNearnessStep) {
        const float between = (fits + tooNear) / 2;
        (Frame(subject, room, between).size <= 1 ? fits : tooNear) = between;
    }
    return fits;
}

void CameraController::SmoothNearness(float time) {
    if (time <= 0) return;
    nearness = SmoothDamp(nearness, wantedNearness, nearnessVelocity, nearnessTime, time);
    // Must be read before the camera moves, as the difference shows how far the ground slipped
    // below the finger.
    const Vector3 before = PointedPlace();
    camera->Owner().SetLocalPosition(glm::mix(farthestPlace, nearestPlace, nearness));
    const bool isAiming = FollowTarget && !Input::Current().Touches().empty() && !UIManager::IsPointerOverUIObject();
    if (!isAiming) return;
    // The place below the finger has to stay there.
    const Vector3 slipped = before - PointedPlace();
    // Follow sets the position anew from this offset; without it, the correction would be lost in
    // the next frame.
    followOffset += slipped;
    SetCameraPosition(CameraPosition() + slipped);
}

// Returns the place on the ground below the finger.
Vector3 CameraController::PointedPlace() const {
    return camera->ScreenRay(Input::Current().PointerPosition()).MeetPlane(Vector3(0), {0, 1, 0}).value_or(Vector3(0));
}
