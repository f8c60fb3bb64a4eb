#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/screen/CameraController.h"
#include "engine/render/Camera.h"

namespace {

// World units. The heroes stand in the first row, troops behind them, the titan in the back.
constexpr float kBeforeRuin = 9, kNearRow = -3, kBehind = 2.4f, kFarBehind = 5;
constexpr float kHeroGap = 2.7f, kTroopGap = 2.1f;
constexpr size_t kMostTroops = 6;
// The camera stands this far before the heroes and this high above the ground, and comes a little nearer.
constexpr float kDistance = 15, kHeight = 3.9f, kApproach = 1.5f, kApproachTime = 7;
constexpr float kPitch = 10.5f;  // degrees
// After a defeat, the camera shows the player's burning base, below the advice in the window: its distance from the
// base and its height in world units, and its pitch in degrees.
constexpr float kRuinDistance = 20, kRuinHeight = 4, kRuinPitch = 2.5f;

void Show(const UnitController& unit, bool isShown) {
    unit.Owner().SetActive(isShown);
    if (unit.subUnit) unit.subUnit->Owner().SetActive(isShown);
}

void LookFrom(Vector3 place, float pitch) {
    const auto& camera = CameraController::Instance();
    if (!camera) return;
    camera->PauseUpdateFlag = true;
    SceneObject& eye = camera->camera->Owner();
    eye.SetPosition(place);
    eye.SetAngles({pitch, 0, 0});
    Tweener::Move(&eye, place + Vector3(0, 0, kApproach), kApproachTime).SetEase(Ease::OutCubic);
}

}  // namespace

void OvrenRTSManager::ShowWinners() {
    for (const auto& unit : unitManager->AttackUnitList())
        if (unit && unit->IsWaitingToRelive()) unit->ReliveHero();
    std::vector<Handle<UnitController>> heroes, troops;
    for (const auto& unit : unitManager->GetAttackLiveUnit())
        if (!unit->isTitan) (unit->isHero ? heroes : troops).push_back(unit);
    troops.resize(std::min(troops.size(), kMostTroops));
    for (const auto* units : {&unitManager->AttackUnitList(), &unitManager->DefenderUnitList()})
        for (const auto& unit : *units)
            if (unit && (unit->IsLive() || unit->group == Attack_Group) && !unit->isTitan) Show(*unit, false);

    const auto goal = unitManager->GetEnemyGoal();
    const Vector3 middle((goal ? goal->Owner().Position().x : GetMaxXSize()) - kBeforeRuin, 0, kNearRow);
    const auto lineUp = [&](const std::vector<Handle<UnitController>>& row, float gap, float behind) {
        for (size_t i = 0; i < row.size(); ++i) {
            const float side = (static_cast<float>(i) - static_cast<float>(row.size() - 1) / 2) * gap;
            Show(*row[i], true);
            row[i]->CheerAt(middle + Vector3(side, 0, behind));
        }
    };
    lineUp(heroes, kHeroGap, 0);
    lineUp(troops, kTroopGap, heroes.empty() ? 0 : kBehind);
    for (const auto& unit : unitManager->GetAttackLiveUnit())
        if (unit->isTitan) unit->CheerAt(middle + Vector3(0, 0, kFarBehind));

    LookFrom(middle + Vector3(0, kHeight, -kDistance), kPitch);
}

void OvrenRTSManager::ShowRuin() {
    const Vector3 base = attackBase->Owner().Position();
    LookFrom({base.x, kRuinHeight, base.z - kRuinDistance}, kRuinPitch);
}
