/*
 * Turns the camera's place into an arrow that glides around the screen. UpdateCurPos decides
 * whether the city is far and finds its direction, UpdatePos turns that into a place on the
 * rectangle, BesideControls shifts it inwards, and Approach stores it as the target. OnFrame then
 * moves the arrow there step by step.
 */
#include "world/map/huds/CityDistance.h"

#include "core/OvrenUtils.h"
#include "engine/render/Camera.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/huds/NameRoom.h"
#include "world/menus/MapCityMenuManager.h"

BIND(CityDistance, dirGo, trans, disText, minShowDis, moveSpeed, offset, MoveToCity)

namespace {

// Distance on the ground between the two points from which the arrow's direction on the screen is calculated. It is so
// short that both lie in front of the camera.
constexpr float kStepAway = 30;
constexpr int kHurriesFrom = 41, kGapAtLeisure = 39;

const Msg::WPoint& HomeTile() { return *Model<PlayerInfoModel>()->GetPlayerInfo()->point; }

}  // namespace

void CityDistance::initAngle() {
    const Rect safe = OvrenUtils::ScreenSafeArea();
    half_ = glm::min(offset, Vector2(safe.width, safe.height)) / 2.f;
    screenAngle = 90 - std::atan(half_.y / half_.x) / kDegrees;
}

void CityDistance::UpdateCurPos(Vector3 toPos, const Msg::WPoint& point) {
    const float distance = WPoint_Extension::Distance(point, HomeTile());
    isFar_ = distance > minShowDis;
    if (!isFar_) return dirGo->SetActive(false);
    disText->SetText(std::to_string(static_cast<int>(distance)));

    const auto camera = Camera::Main();
    const Vector3 away = glm::normalize(toPos - MapGridManager::Grid2Point(HomeTile()));
    // The second point lies farther from the city, so the difference points towards the city on
    // the screen.
    const Vector3 home = camera->WorldToScreen(toPos) - camera->WorldToScreen(toPos + away * kStepAway);
    const float angle = std::atan2(-home.x, home.y) / kDegrees;
    trans->SetLocalAngles({0, 0, angle});
    UpdatePos(angle);
    // A hidden arrow jumps to its place instead of gliding across the screen. This must come
    // before Show(), which may activate `dirGo`.
    if (!dirGo->IsActive()) Owner().SetLocalPosition(targetPos);
    Show();
}

// Shows the arrow unless a menu is open: if the city is straight below, the arrow would cover the menu's lowest button.
void CityDistance::Show() { dirGo->SetActive(isFar_ && !MapCityMenuManager::Instance()->IsShowMenu()); }

void CityDistance::UpdatePos(float angle) {
    if (screenAngle == 0) initAngle();
    const float turn = std::abs(angle), side = angle > 0 ? -1 : 1;
    // Both parts may exceed 1 and are clamped below. With `half_` at (800, 300), `screenAngle` is
    // about 69.4: a turn of 30 gives 0.43 and 2.9, so the arrow stands on the upper edge at x =
    // 346. `180 - turn` mirrors this for the lower half.
    const Vector2 place(side * std::min(turn, 180 - turn) / screenAngle, (90 - turn) / (90 - screenAngle));
    edge_ = Vector3(glm::clamp(place, -1.f, 1.f) * half_, 0);
    Approach(BesideControls(edge_));
}

Vector3 CityDistance::BesideControls(Vector3 place) const {
    constexpr float kAlwaysFree = 500, kStep = 20;
    const SceneObject& parent = *Owner().Parent();
    // Half of the room for the arrow. Its pointer needs more of it at the sides.
    const Vector2 room = Vector2(88, 64) * parent.WorldScale().x;
    const Vector3 aside = dirGo->Position() - Owner().Position();
    // Only x changes. From 800, the arrow moves in by 20 at a time and stops at 500 at the latest,
    // where controls are no longer checked.
    for (; std::abs(place.x) > kAlwaysFree; place.x -= std::copysign(kStep, place.x)) {
        const Vector3 middle = parent.PointToWorld(place) + aside;
        if (!NameRoom::HasControl({middle.x - room.x, middle.y - room.y, room.x * 2, room.y * 2})) break;
    }
    return place;
}

void CityDistance::Approach(Vector3 place) {
    targetPos = place;
    const int gap = static_cast<int>(glm::distance(targetPos, Owner().LocalPosition()));
    // A gap of 139 gives factor 10. A shorter gap than 41 keeps the present factor, which OnFrame
    // resets on arrival.
    if (Owner().IsActive() && gap >= kHurriesFrom) magnification = static_cast<int>(std::sqrt(gap - kGapAtLeisure));
}

void CityDistance::OnFrame() {
    Show();
    // Controls may come and go while the camera rests. Starting from `edge_`, not from
    // `targetPos`, lets the arrow move outwards again.
    if (const Vector3 place = BesideControls(edge_); place != targetPos) Approach(place);
    if (glm::distance(Owner().LocalPosition(), targetPos) < 0.001f) {
        magnification = 1;
        return;
    }
    const float step = moveSpeed * static_cast<float>(magnification) * Clock::DeltaTime();
    Owner().SetLocalPosition(MoveTowards(Owner().LocalPosition(), targetPos, step));
}

void CityDistance::MoveToCity() {
    WorldMapManager::Instance()->CancleFollowTarget();
    WorldCameraController::Instance()->MoveCameraDirect(HomeTile());
    // Hides the arrow from the next Show() until UpdateCurPos measures the distance again.
    isFar_ = false;
}
