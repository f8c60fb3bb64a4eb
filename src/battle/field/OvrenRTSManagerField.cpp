#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BloodImage.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/BattlePace.h"
#include "battle/screen/CameraController.h"
#include "core/AudioManager.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr float kHalfLength = 5;  // half the length of a landing area with scale 1, in world units
// Seconds after the battle's start, or after the player has looked around, until the camera moves by itself.
constexpr double kIdle = 3;
// Seconds: for this time the camera shows the player's base when enemies begin to hit it; after a calm of this length,
// the next hit is a new attack.
constexpr double kAlarm = 4, kCalm = 10;
constexpr double kHitShows = 2;        // seconds for which the player's base counts as attacked after a hit
constexpr float kBeforeBase = 13;      // distance from the player's base to the place from which the camera shows it
constexpr float kFarthestFront = 8;    // how far ahead of the player's foremost living unit the camera looks at most
constexpr float kFarFromFront = 40;    // the camera leaves heroes alone who are farther behind; world units
constexpr float kAheadOfHeroes = 7;    // how far ahead of the foremost hero the camera looks at most
constexpr float kFollowsAside = 0.9f;  // share of the fight's distance from the road by which the camera follows it
// World units by which the near camera stands farther back, so that the top bar hides neither tall units nor their
// health.
constexpr float kHeadroom = 2.8f;
constexpr double kTitanShows = 3;  // seconds for which the camera shows the titan's arrival
// Seconds for which the camera shows the place that a skill of the player hits, and how far beside that place the
// camera looks at most.
constexpr double kSkillShows = 1.6;
constexpr float kBesideSkill = 5;
constexpr float kFrontTime = 0.4f;  // delay with which the camera follows the front, so that it starts gently; seconds
// The part of the picture for the fighters, as shares of its width and height: from the middle to each side, above the
// energy between the cards, below the clock. Beside the cards, the room at the bottom ends within kSlope.
constexpr float kFreeSide = 0.44f, kFreeBottom = 0.1f, kFreeTop = 0.86f, kSlope = 0.05f;
constexpr float kMarchNearness = 0.5f;  // while nobody fights, the camera comes no nearer than this
constexpr float kAimNearness = 0.28f;   // while the player aims: everything that a skill reaches is in the picture
constexpr float kSeenAhead = 24;        // distance at which the next enemies have to be in the picture; world units
constexpr Vector3 kWaist{0, 1.3f, 0};   // cards may hide the legs of soldiers and husks, which are lower than this
constexpr float kHeadOfHero = 3;        // height of a hero with the health bar, in world units
constexpr float kFightLength = 16;      // distance from the middle of the picture, in world units, in which hits count
constexpr float kClash = 10;            // units this near to each other are about to fight; in world units
constexpr double kLull = 4;             // seconds without a hit after which the camera moves away from the fight
// Values of CameraController::SetNearness, in game time. This time passes at half speed while the player aims.
constexpr float kGently = 0.9f, kCloser = 1.6f, kToSkill = 0.8f, kForAim = 0.2f;
constexpr float kTallest = 5;      // height of the titan that has to be visible, in world units
constexpr float kTallestGoal = 5;  // greatest height of a target that has to be visible: most of a base, in world units
// Values of CameraController::rtsMoveSpeed: kToFront usually, kInGuide in the tutorial, kAtOnce when the player's base
// falls. A higher value moves the camera more slowly.
constexpr float kToFront = 15, kInGuide = 5, kAtOnce = 4;
// The farther the player's foremost unit is from the border of the player's area, the faster the border moves. Beyond
// this distance, in world units, the speed stays the same.
constexpr float kMaxLead = 5;
// World units. The enemy's waves arrive at the near edge of the enemy's area. This area grows towards the player's
// landing area while the gap between them is wider than this.
constexpr float MaxAttackDistance = 40;
// Offset that brings the fallen base to the middle of the screen. During the battle the cards need the room below.
constexpr Vector3 kToMiddle{0, 0, 5};
constexpr Vector3 kWidthOfBase{3, 0, 0};  // half the width of the player's base, along the road
constexpr float kGridDepth = 40, kGridCell = 4;

float BackOf(const SceneObject& area) { return area.Position().x - kHalfLength * area.LocalScale().x; }
float FrontOf(const SceneObject& area) { return area.Position().x + kHalfLength * area.LocalScale().x; }

// Makes the area longer by 10 × `step`: to the right if `side` is 1, to the left if it is -1. The opposite edge stays.
// A negative `step` makes the area shorter.
void Grow(SceneObject& area, float step, float side) {
    area.SetPosition(area.Position() + Vector3(side * kHalfLength * step, 0, 0));
    area.SetLocalScale(area.LocalScale() + Vector3(step, 0, 0));
}

// Returns the value of rtsMoveSpeed with which the camera moves as it does with `speed` at 60 frames a second. With few
// frames it would otherwise fall behind the fight.
float AtThisFrameRate(float speed) {
    const float frames = std::clamp(60 * Clock::RealDeltaTime(), 0.25f, 15.f);
    return 1 / (1 - std::pow(1 - 1 / speed, frames));
}

// Returns where this place is between the middle of the picture, 0, and the border of the room that the cards and the
// clock leave, 1. A place beyond 1 can't be seen well. `height`: what has to be visible above the place.
float GetDistanceInPicture(const CameraController& camera, const RoomForFight& room, Vector3 place, float height) {
    const Vector3 middle = camera.camera->WorldToViewport(camera.CameraPosition());
    const Vector3 feet = camera.camera->WorldToViewport(place);
    const Vector3 head = camera.camera->WorldToViewport(place + Vector3(0, height, 0));
    const float beside = std::max(room.left + kSlope - feet.x, feet.x - room.right + kSlope) / kSlope;
    const float bottom = std::lerp(kFreeBottom, room.cards, std::clamp(beside, 0.f, 1.f));
    return std::max({std::abs(feet.x - middle.x) / kFreeSide, (head.y - middle.y) / (kFreeTop - middle.y),
                     (middle.y - feet.y) / std::max(middle.y - bottom, 0.01f)});
}

}  // namespace

float OvrenRTSManager::GetMinXSize() const { return BackOf(*attackWalkPosition); }
float OvrenRTSManager::GetMaxXSize() const { return FrontOf(*attackWalkPosition); }
float OvrenRTSManager::GetMaxZSize() const { return kHalfLength * attackWalkPosition->LocalScale().z; }
float OvrenRTSManager::GetMinZSize() const { return -GetMaxZSize(); }

bool OvrenRTSManager::ContainRectPosition(float x, float z) const {
    return x > GetMinXSize() && x < GetMaxXSize() && std::abs(z) < GetMaxZSize();
}

Vector3 OvrenRTSManager::GetTargetPositionForGroup(int group) const {
    return group == Defender_Group ? originAttackPosition : originDefenderPosition;
}

// Moves the border of the landing area towards the player's foremost unit. The farther this unit is from the border,
// the faster the border moves.
void OvrenRTSManager::CalUnitInitPosition() {
    SceneObject& area = *attackWalkPosition;
    const Vector3 first = unitManager->CalFistAttackUnitPosition();
    const float lead = std::hypot(first.x - GetMaxXSize(), first.y - area.Position().y);
    const float step = Clock::DeltaTime() * std::min(lead, kMaxLead);
    const auto isInside = [&] { return ContainRectPosition(first.x, area.Position().z); };
    if (first != Vector3(0)) {
        if (area.Position().x > 0 && isInside()) {
            Grow(area, -step, 1);
        } else {
            Grow(area, step, 1);
            if (isInside()) Grow(area, -step, 1);
        }
        SyncGridSize();
    }
    KeepEnemyArea(step);
}

// Changes the enemy's area. It grows towards the player's area as far as the gap allows, and shrinks back no farther
// than to its original size.
void OvrenRTSManager::KeepEnemyArea(float step) {
    SceneObject& area = *defendWalkPosition;
    const float gap = BackOf(area) - GetMaxXSize();
    if (gap <= MaxAttackDistance)
        Grow(area, -std::min(step, (originDefenderPosition.x - area.Position().x) / kHalfLength), -1);
    else if (gap - kHalfLength * step > MaxAttackDistance + 1)
        Grow(area, step, -1);
}

void OvrenRTSManager::SyncGridSize() {
    const float width = 2 * kHalfLength * attackWalkPosition->LocalScale().x;
    SceneObject& grid = attackGrid->Owner();
    grid.Rect()->SetSize({width, kGridDepth});
    grid.SetPosition({attackWalkPosition->LocalPosition().x, grid.Position().y, 0});
    Rect pattern = attackGrid->UVRect();
    pattern.width = width / kGridCell;
    attackGrid->SetUVRect(pattern);
}

void OvrenRTSManager::ShowAttackGroupArea() {
    attackWalkPosition->SetActive(true);
    attackGrid->Owner().SetActive(true);
}

void OvrenRTSManager::HideAttackGroupArea() {
    attackWalkPosition->SetActive(false);
    attackGrid->Owner().SetActive(false);
}

// ---- The camera ----

// Moves the camera to the fight. If the player has looked around, it waits for some seconds. Touches of cards and
// skills don't make it wait: who plays a card every other second wants to see its effect.
void OvrenRTSManager::LeadCamera() {
    const auto& camera = CameraController::Instance();
    if (!camera || !battle) return;  // the screen closes before its battlefield
    if (EndBattle) return void(camera->rtsMoveSpeed = AtThisFrameRate(kAtOnce));
    if (!startCalPosition) return FrameFight(*camera);
    WatchBase();
    const Input& input = Input::Current();
    const bool isTouched = !input.Touches().empty() && !UIManager::IsPointerOverUIObject();
    // While a skill is aimed, the camera moves away, so that the finger reaches whatever the skill can hit.
    if (isTouched && BattlePace::IsSlow())
        camera->SetNearness(kAimNearness, kForAim);
    else if (isTouched || Clock::GameTime() - lastClickTime <= kIdle)
        camera->HoldNearness();
    else if (FindFighter())
        FrameFight(*camera);
    else
        camera->SetNearness(0, kGently);
    if (GuideManager::LeadsBattle()) return;
    // The player drags a card or aims a skill. Aiming may go on after the finger has returned to the skill's icon.
    const bool isBusy = camera->PauseUpdateFlag || camera->IsFollowTarget() || BattlePace::IsSlow();
    if (!isBusy && (camera->IsAutoMove() || input.Wheel() != 0)) lastClickTime = Clock::GameTime();
    if (isBusy || isTouched || Clock::GameTime() - lastClickTime <= kIdle) {
        camera->LetCamera();
        shownFront.reset();
    } else {
        SetCameraAttackCenterPoint();
    }
}

bool OvrenRTSManager::IsBaseUnderAttack() const { return Clock::GameTime() - lastBaseHit < kHitShows; }

bool OvrenRTSManager::IsFighting() const {
    const auto fights = [](const auto& unit) { return unit && unit->IsLive() && unit->IsInReach(); };
    return std::ranges::any_of(unitManager->AttackUnitList(), fights) ||
           std::ranges::any_of(unitManager->DefenderUnitList(), fights);
}

// Notices hits on the player's base.
void OvrenRTSManager::WatchBase() {
    if (attackBase->health >= std::exchange(baseHealth, attackBase->health)) return;
    if (Clock::GameTime() - lastBaseHit > kCalm) {
        alarmTime = Clock::GameTime();
        AudioManager::PlaySfx(AudioManager::Alarm);
    }
    lastBaseHit = Clock::GameTime();
}

// Returns the player's foremost unit, which the camera follows, or the titan who has just arrived. Returns nothing
// while the camera shows the player's base: when enemies begin to hit the base, and without units. There the player
// lands the next ones, too.
Handle<UnitController> OvrenRTSManager::FindFighter() const {
    if (titan_ && Clock::GameTime() - titanTime < kTitanShows) return titan_;
    const bool isAlarm = Clock::GameTime() - alarmTime < kAlarm;
    return isAlarm ? nullptr : unitManager->FindEnemyUnit(Defender_Group, {GetMaxXSize(), 0, 0});
}

// Moves the camera towards the fight, but keeps these in the picture: the player's heroes, and all units that are hit
// now or in a moment. After kLull seconds without a fight, it moves away, so that the player sees the next enemies
// early.
void OvrenRTSManager::FrameFight(CameraController& camera) {
    const auto [size, isFight] = GetFightSize(camera);
    if (isFight) lastFightTime = Clock::GameTime();
    const bool isLull = Clock::GameTime() - lastFightTime > kLull;
    // Without a target, the camera would otherwise go on to the last one until the cards hide the heroes.
    if (!isFight && !isLull) return camera.HoldNearness();
    const float wanted = std::min(camera.Nearness() + 1 - size, isLull ? kMarchNearness : 1);
    const bool isSkill = Clock::GameTime() - skillTime < kSkillShows;
    camera.SetNearness(wanted, wanted <= camera.Nearness() ? kGently : isSkill ? kToSkill : kCloser);
}

// Returns how large the fight is on the screen, as GetDistanceInPicture does for its outermost unit, and whether there
// is one.
std::pair<float, bool> OvrenRTSManager::GetFightSize(const CameraController& camera) const {
    const RoomForFight room = battle->GetRoomForFight();
    float size = 0;
    bool isFight = false;
    const auto include = [&](Vector3 place, float height) {
        if (std::abs(place.x - camera.CameraPosition().x) <= kFightLength)
            size = std::max(size, GetDistanceInPicture(camera, room, place, height));
    };
    const auto placeOf = [](const BaseUnitController& unit) {
        return (unit.figure ? *unit.figure : unit.Owner()).Position();
    };
    for (const auto* units : {&unitManager->AttackUnitList(), &unitManager->DefenderUnitList()})
        for (const auto& unit : *units) {
            if (!unit || !unit->IsLive()) continue;
            if (unit->isHero && unit->group == Attack_Group)
                include(unit->figure->Position(), unit == titan_ ? kTallest : kHeadOfHero);
            if (!unit->targetController || !unit->targetController->IsLive()) continue;
            const BaseUnitController& target = *unit->targetController;
            const Vector3 place = placeOf(target);
            if (glm::distance(placeOf(*unit), place) > kClash && !unit->IsInReach()) continue;
            isFight = isFight || std::abs(place.x - camera.CameraPosition().x) <= kFightLength;
            include(place + kWaist, std::min(target.GetModelHeight(), kTallestGoal) - kWaist.y);
            if (unit->group == Defender_Group && unit->IsInReach())
                include(placeOf(*unit) + kWaist, std::min(unit->GetModelHeight(), kTallestGoal) - kWaist.y);
        }
    const auto next = unitManager->FindEnemyUnit(Attack_Group, camera.CameraPosition());
    if (!isFight && next && next->Owner().Position().x - camera.CameraPosition().x < kSeenAhead)
        size = std::max(size, GetDistanceInPicture(camera, room, next->Owner().Position(), next->GetModelHeight()));
    if (!startCalPosition)  // the countdown shows the player's base, too
        size = std::max(size, GetDistanceInPicture(camera, room, attackBase->Owner().Position() - kWidthOfBase, 0));
    return {size, isFight};
}

void OvrenRTSManager::SetCameraAttackCenterPoint() {
    const auto& camera = CameraController::Instance();
    const auto player = Model<PlayerInfoModel>();
    const bool isGuided = (player && player->GetFTE()) || OvrenTaskManager::IsInGuide();
    camera->rtsMoveSpeed = isGuided ? kInGuide : AtThisFrameRate(kToFront);
    if (isGuided) return shownFront.reset();
    float front = FindFront();
    if (Clock::GameTime() - skillTime < kSkillShows)
        front = std::clamp(front, skillPlace - kBesideSkill, skillPlace + kBesideSkill);
    if (!shownFront) shownFront = camera->CameraPosition().x, frontSpeed = 0;
    shownFront = SmoothDamp(*shownFront, front, frontSpeed, kFrontTime, Clock::DeltaTime());
    camera->MoveCamera({*shownFront, 0, kFollowsAside * GetFightSide() + kHeadroom * camera->Nearness()});
}

// Returns the place along the road that the camera looks at: ahead of the marching units, or the middle between those
// who fight and the heroes who shoot from behind.
float OvrenRTSManager::FindFront() const {
    const auto fighter = FindFighter();
    if (!fighter) return GetPlaceBeforeBase().x;
    const float first = fighter->Owner().Position().x;
    float front = first;
    if (fighter != titan_) {
        const bool isFighting = Clock::GameTime() - lastFightTime <= kLull;
        float last = first, heroes = std::numeric_limits<float>::max();
        for (const auto& unit : unitManager->AttackUnitList()) {
            if (!unit || !unit->isHero || !unit->IsLive()) continue;
            const float behind = first - unit->Owner().Position().x;
            heroes = std::min(heroes, behind);
            if (behind < kFightLength) last = std::min(last, first - behind);
        }
        front = isFighting ? std::min((first + last) / 2 + 2, first + 0.5f) : first + kFarthestFront;
        if (heroes < kFarFromFront) front = std::min(front, first - heroes + kAheadOfHeroes);
    }
    return std::min(GetMaxXSize(), front);  // after a setback, the front is still where the fallen lie
}

// Returns how far behind the road the player's units fight on average; below 0 means before it.
float OvrenRTSManager::GetFightSide() const {
    float sum = 0, fighters = 0;
    for (const auto& unit : unitManager->AttackUnitList()) {
        if (!unit || !unit->IsLive() || !unit->IsInReach()) continue;
        sum += unit->Owner().Position().z;
        ++fighters;
    }
    return fighters > 0 ? sum / fighters : 0;
}

// Shows the base or the boss whose end has decided the battle.
void OvrenRTSManager::ShowFallen(const SceneObject& goal) {
    const auto& camera = CameraController::Instance();
    camera->LetCamera();
    camera->SetNearness(0.6f, kGently);
    camera->MoveCamera(goal.Position() + kToMiddle);
}

Vector3 OvrenRTSManager::GetPlaceBeforeBase() const {
    return attackBase->Owner().Position() + Vector3(kBeforeBase, 0, 0);
}
