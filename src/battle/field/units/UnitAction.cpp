#include "battle/field/units/UnitAction.h"

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "core/OvrenUtils.h"

namespace {

// Finds the nearest living and visible unit among those that are passed to Look.
class Nearest {
public:
    explicit Nearest(const BaseUnitController& from) : from_(from.Owner().Position()) {}

    void Look(const Handle<BaseUnitController>& unit) {
        if (!unit || !unit->IsLive() || unit->isInvisible) return;
        const float distance = glm::distance(from_, unit->Owner().Position());
        if (distance >= distance_) return;
        distance_ = distance;
        found = unit;
    }
    Handle<BaseUnitController> found;

private:
    Vector3 from_;
    float distance_ = std::numeric_limits<float>::max();
};

}  // namespace

bool UnitAction::CanReach(const BaseUnitController& enemy) const {
    return OvrenUtils::IsAttackTargetType(enemy.moveType, owner_->attackTargeType);
}

void UnitAction::EnterRange(BaseUnitController& enemy) {
    if (!CanReach(enemy)) return;
    mEnemiesInRange.push_back(&enemy);
    enemy.OnDie.Add(this, &UnitAction::EnemyDieHandler);
}

void UnitAction::ExitRange(BaseUnitController& enemy) { EnemyDieHandler(enemy); }

void UnitAction::EnemyDieHandler(BaseUnitController& enemy) {
    const auto found = std::ranges::find(mEnemiesInRange, Handle<BaseUnitController>(&enemy));
    if (found == mEnemiesInRange.end()) return;
    mEnemiesInRange.erase(found);
    enemy.OnDie.Remove(this, &UnitAction::EnemyDieHandler);
}

Handle<BaseUnitController> UnitAction::FindNearest() const {
    Nearest seen(*owner_);
    for (const auto& enemy : mEnemiesInRange) seen.Look(enemy);
    return seen.found;
}

Handle<BaseUnitController> UnitAction::FindEnemy() const {
    if (const auto seen = FindNearest()) return seen;
    Nearest anywhere(*owner_);
    const auto look = [&](const Handle<BaseUnitController>& unit) {
        if (unit && CanReach(*unit)) anywhere.Look(unit);
    };
    const OvrenRTSManager& battle = *owner_->RTSManager;
    const RTSUnitManager& units = *battle.GetUnitManager();
    if (owner_->group == battle.Attack_Group) std::ranges::for_each(units.GetTowerControllers(), look);
    std::ranges::for_each(units.GetOtherGroupUnitList(owner_->group), look);
    return anywhere.found;
}

Handle<BaseUnitController> UnitAction::FindEnemyByDistance(float distance) const {
    const Vector3 position = owner_->Owner().Position();
    const auto found = std::find_if(mEnemiesInRange.rbegin(), mEnemiesInRange.rend(), [&](const auto& enemy) {
        return enemy && !enemy->isInvisible && glm::distance(position, enemy->Owner().Position()) < distance;
    });
    return found == mEnemiesInRange.rend() ? nullptr : *found;
}
