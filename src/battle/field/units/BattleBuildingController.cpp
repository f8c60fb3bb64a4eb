#include "battle/field/units/BattleBuildingController.h"

#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/looks/BreakingPart.h"
#include "battle/field/looks/HpController.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/units/UnitAction.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/motion/ClipPlayer.h"

BIND(BattleBuildingController, isWeapon, aoeBlastRange)

// Height to which a fallen tower sinks, and a base, which stays as a ruin; seconds for which it sinks.
static constexpr float kDepth = -7, kRuinDepth = -1.8f, kSinks = 2;
static constexpr float kCharred = 0.35f, kBreaks = 0.5f;  // brightness of a ruin; seconds in which it begins to lean
static constexpr Vector3 kLeaning{-20, 0, 16};            // angles of a ruin, in degrees
// Angles by which a building rocks when a part of it breaks off, in degrees; seconds each way.
static constexpr Vector3 kJolt{-3, 0, 4};
static constexpr float kJoltTime = 0.08f;
// Factor for the damage that troops and skills deal to the enemy's base once nobody defends it. So a battle that is
// decided soon ends. The usual blows of heroes don't count, because heroes without the player's help must not win.
static constexpr float kUndefended = 8;
static constexpr float kTowerHeight = 4.3f;  // height of a tower's health bar; larger buildings burn higher

void BattleBuildingController::OnStart() {
    InitUI();
    InitHealthImg();
    // The mission's goals cover the bar of the player's base until the battle starts.
    if (isBase && group == RTSManager->Attack_Group) hpController->Owner().SetActive(false);
    if (!isWeapon) return;
    InitFightAnimator();
    InitAnimator();
    InitAttackConfigs();
    attackSphere->SetActive(true);
    passiveSkillManager->UseAutoReleaseSkill();
    initFinish = true;
}

void BattleBuildingController::EnterAttackRange(BaseUnitController& enemy) {
    if (IsLive()) unitAction->EnterRange(enemy);
}
void BattleBuildingController::ExitAttackRange(BaseUnitController& enemy) { unitAction->ExitRange(enemy); }

void BattleBuildingController::EndBattle() { pauseFixUpdate = isOver_ = true; }

void BattleBuildingController::Step() {
    if (!initFinish || pauseFixUpdate || !IsLive()) return;
    if (unitAction->GetmEnemiesCount() == 0) return PlayFighterAnimator(BehaviorStateName::Idle);
    if (!weapon->IsBuildAttack()) return;
    PlayFighterAnimator(BehaviorStateName::Attack);
    AttackUnit();
}

// Turns the tower to the enemy that it has chosen, then fires.
void BattleBuildingController::AttackUnit() {
    weapon->UpdateLastAttackTime();
    const auto victim = FindVictim();
    if (!victim) return;
    const bool isAroundItself = weaponType == static_cast<int>(WeaponType::Range) && !aoeBlastRange;
    const auto fire = [this, aim = isAroundItself ? Handle<BaseUnitController>(this) : victim] {
        if (aim) weapon->StarAttackUnit(*aim, "Attack");
    };
    const Vector3 from = Owner().Position();
    const Vector3 to(victim->Owner().Position().x, from.y, victim->Owner().Position().z);
    const float angle = AngleBetween(Owner().Forward(), to - from);
    if (angle > 0)
        Tweener::LookAt(&Owner(), to, angle / turnSpeed).OnComplete(this, fire);
    else
        fire();
}

Handle<BaseUnitController> BattleBuildingController::FindVictim() const {
    for (const auto& unit : FindUnitsAround(Owner().Position(), weapon->attacRangeModify))
        if (unit->group != group && unit->IsLive()) return unit;
    return nullptr;
}

void BattleBuildingController::Damage(const Hit& hit) {
    const bool wasLive = IsLive();
    const auto& units = *RTSManager->GetUnitManager();
    const bool isOrdered = hit.mode == AttackMode::SkillAttack || !hit.attacker || !hit.attacker->isHero;
    Hit felt = hit;
    if (isOrdered && units.GetEnemyGoal().Get() == this && units.AreDefendersBeaten()) felt.damage *= kUndefended;
    BaseUnitController::Damage(felt);
    bool breaks = false;
    for (const auto& part : Owner().GetComponentsInChildren<BreakingPart>()) breaks |= part->Refresh(GetHealthRatio());
    SceneObject& model = modelConfigs.empty() ? Owner() : modelConfigs.front()->Owner();
    if (IsLive() && breaks && !jolt_.IsActive())
        jolt_ = Tweener::RotateLocal(&model, model.LocalRotation() * FromAngles(kJolt), kJoltTime)
                    .SetLoops(4, LoopKind::Yoyo);
    if (IsLive() || !wasLive) return;
    jolt_.Kill();
    Owner().SetTag("dieUnit");
    PlayFighterAnimator(BehaviorStateName::Die);
    AudioManager::SilenceShots();
    const bool isOwnBase = isBase && group == RTSManager->Attack_Group;  // is heard from anywhere on the field
    AudioManager::PlayFXSound({"battle_collapse", AssetManager::PVE_Sound_Path,
                               isOwnBase ? std::nullopt : std::optional(Owner().Position())});
    if (const auto fire = BattleNames::Create("ef_Building_Explosion", AssetManager::Art_ExplosionEffect_Path)) {
        fire->SetPosition(Owner().Position());
        fire->SetLocalScale(Vector3(hpController->Owner().LocalPosition().y / kTowerHeight));
    }
    if (const auto rage = Owner().FindInside("rage")) rage->SetActive(false);
    for (const auto& movement : Owner().GetComponentsInChildren<ClipPlayer>()) movement->SetEnabled(false);
    CancelFlash();
    shade_.Set(Owner(), kCharred);
    Tweener::RotateLocal(&model, model.LocalRotation() * FromAngles(kLeaning), kBreaks).SetEase(Ease::InQuad);
    Tweener::MoveLocalY(&Owner(), isWeapon ? kDepth : kRuinDepth, kSinks).SetEase(Ease::InQuad);
    if (isBase) RTSManager->GetUnitManager()->DestroyBase();
}
