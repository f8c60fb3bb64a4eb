#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BloodImage.h"
#include "battle/field/units/UnitController.h"

namespace {

constexpr float kHalfLength = 5;  // half the length of a landing area with scale 1, in world units
// The farther the player's foremost unit is from the border of the player's area, the faster the border moves. Beyond
// this distance, in world units, the speed stays the same.
constexpr float kMaxLead = 5;
// World units. The enemy's waves arrive at the near edge of the enemy's area. This area grows towards the player's
// landing area while the gap between them is wider than this.
constexpr float MaxAttackDistance = 40;
constexpr float kGridDepth = 40, kGridCell = 4;

float BackOf(const SceneObject& area) { return area.Position().x - kHalfLength * area.LocalScale().x; }
float FrontOf(const SceneObject& area) { return area.Position().x + kHalfLength * area.LocalScale().x; }

// Makes the area longer by 10 × `step`: to the right if `side` is 1, to the left if it is -1. The opposite edge stays.
// A negative `step` makes the area shorter.
void Grow(SceneObject& area, float step, float side) {
    area.SetPosition(area.Position() + Vector3(side * kHalfLength * step, 0, 0));
    area.SetLocalScale(area.LocalScale() + Vector3(step, 0, 0));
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
    const bool staysHome = chapterModel->GetBattleData()->MustHoldOut();
    return group == Defender_Group || staysHome ? originAttackPosition : originDefenderPosition;
}

Vector3 OvrenRTSManager::GetTitanPosition() const {
    constexpr float kBehindFront = 3;
    const auto front = unitManager->FindEnemyUnit(Defender_Group, {GetMaxXSize(), 0, 0});
    if (!front) return GetLanderPosition();
    const float place = std::min(front->Owner().Position().x - kBehindFront, GetMaxXSize());
    return {std::max(place, GetLanderPosition().x), 0, 0};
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
