/*
 * Drives a building in the fight. Enemies in reach are gathered in unitAction; when the weapon is
 * ready, a step picks the nearest, turns towards it and fires when the turn is complete. A
 * destroyed one explodes and sinks, and a base then has the end of the battle checked.
 */
#include "battle/field/BattleBuildingController.h"

#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleNames.h"
#include "battle/field/HpController.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/PassiveSkillManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitAction.h"
#include "content/AssetManager.h"

BIND(BattleBuildingController, isWeapon, aoeBlastRange)

static constexpr float kDepth = -7, kSinks = 2;  // how far a fallen one sinks into the ground, and in how many seconds

void BattleBuildingController::OnStart() {
    hpController->SetHpImage(group == OvrenRTSManager::Defender_Group);
    hpController->ShowHP();
    // Without a weapon initFinish stays false, so OvrenFixedUpdate stops before it touches the
    // weapon.
    if (!isWeapon) return;
    InitFightAnimator();
    InitAttackConfigs();
    attackSphere->SetActive(true);
    passiveSkillManager->UseAutoReleaseSkill();
    initFinish = true;
}

void BattleBuildingController::EnterAttackRange(BaseUnitController& enemy) {
    if (IsLive()) unitAction->EnterRange(enemy);
}
void BattleBuildingController::ExitAttackRange(BaseUnitController& enemy) { unitAction->ExitRange(enemy); }

void BattleBuildingController::OvrenFixedUpdate() {
    // A running turn holds back the next attack, so the target stays the same until Fire.
    if (!initFinish || pauseFixUpdate || turn_.IsActive() || !weapon->IsReady()) return;
    targetController = unitAction->FindNearest();
    if (targetController) AttackUnit();
}

// It turns to its victim first.
void BattleBuildingController::AttackUnit() {
    // The interval counts from the start of the turn, not from the shot.
    weapon->UpdateLastAttackTime();
    PlayFighterAnimator(BehaviorStateName::Attack);
    const Vector3 from = Owner().Position(), victim = targetController->Owner().Position();
    // At its own height, so that it turns without tilting.
    const Vector3 to(victim.x, from.y, victim.z);
    // A quarter turn at 180 degrees a second takes half a second.
    const float angle = AngleBetween(Owner().Forward(), to - from);
    turn_ = Tweener::LookAt(&Owner(), to, angle / turnSpeed).OnComplete(this, &BattleBuildingController::Fire);
}

void BattleBuildingController::Fire() {
    // Either of them may be gone after the turn.
    if (!IsLive() || !targetController) return;
    // Such a weapon takes the building itself as the centre of its area.
    const bool isAroundItself = weapon->hurtRudius > 0 && !aoeBlastRange;
    weapon->StarAttackUnit(isAroundItself ? *this : *targetController, "Attack");
}

void BattleBuildingController::Damage(const Hit& hit) {
    // Late shots still arrive at a ruin; without this each would make it explode again.
    const bool wasLive = IsLive();
    BaseUnitController::Damage(hit);
    if (IsLive() || !wasLive) return;
    Owner().SetTag("dieUnit");
    if (const auto fire = BattleNames::Create("ef_Model_ChaosR1_Explosion", AssetManager::Art_ExplosionEffect_Path))
        fire->SetPosition(Owner().Position());
    Tweener::MoveLocalY(&Owner(), kDepth, kSinks).SetEase(Ease::InQuad);
    if (isBase) RTSManager->GetUnitManager()->IsEndBattle();
}
