#include "battle/field/UnitController.h"

#include <glm/geometric.hpp>

#include "battle/field/BaseWeapon.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/UnitAction.h"
#include "battle/field/UnitPathFinding.h"
#include "core/OvrenUtils.h"
#include "core/SoundPlayLogic.h"
#include "engine/Dice.h"
#include "engine/physics/Physics.h"
#include "gds/Army.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/UnitAttackConfig.h"

BIND(UnitController)

namespace {

constexpr int kStepsToOpen = 3;                        // until the hole is closed in which a standing unit stands
constexpr float kFollows = 1;                          // how far a target moves until its hunter looks for a new way
constexpr double kWaits = 0.4;                         // seconds for which one waits who cannot get through
constexpr float kFacing = 10;                          // degrees at which it strikes
constexpr float kShortestLeap = 3, kLongestLeap = 14;  // steps

}  // namespace

UnitController::UnitController() = default;
UnitController::~UnitController() = default;

void UnitController::OvrenFixedUpdate() {
    if (IsActive()) StartRoutine(StepLater());
}

// In the next frame it has heard who has come into its range.
Routine UnitController::StepLater() {
    co_await NextFrame{};
    Step();
}

void UnitController::Step() {
    if (pauseFixUpdate || SkillStatus || !IsLive()) return;
    if (!initFinish) return LookForIntruders();
    const bool canHit = targetController && weapon->InRange(*targetController);
    if (canHit && !moveComplete) StopMove();
    if (!weapon->IsReady() && (canHit || !targetController)) return;  // between two strikes it only follows
    UpdateTarget();
    if (IsInReach()) return Attack();
    UpdateMove();
    if (delayOpenAgent >= 0 && delayOpenAgent-- == 0) Walk();
    JumpJoinAttack();
}

bool UnitController::IsInReach() const {
    return targetController && targetController->IsLive() && weapon->InRange(*targetController);
}

// ---- Whom it fights ----

// It stays with a target that it can hit. Otherwise it takes one that it can, or one that is nearer.
void UnitController::UpdateTarget() {
    if (IsInReach()) return;
    if (targetController && !targetController->IsLive()) ResetTarget();
    const auto enemy = unitAction->FindEnemy();
    if (!enemy || enemy == targetController) return;
    const Vector3 position = Owner().Position();
    const auto distance = [&](const BaseUnitController& unit) {
        return glm::distance(position, unit.Owner().Position());
    };
    if (!targetController || weapon->InRange(*enemy) || distance(*enemy) < distance(*targetController))
        SetTarget(enemy);
}

void UnitController::SetTarget(const Handle<BaseUnitController>& enemy) {
    if (!IsLive() || !enemy || enemy->group == group) return;
    targetController = enemy;
    targetPoint = enemy->Owner().Position();
    if (!moveComplete && mUnitPathFinding) mUnitPathFinding->UnitMoveTo(targetPoint);
}

void UnitController::ResetTarget() {
    targetController = nullptr;
    targetPoint = RTSManager->GetTargetPositionForGroup(group);
    if (!moveComplete && mUnitPathFinding) mUnitPathFinding->UnitMoveTo(targetPoint);
}

void UnitController::EnterRange(BaseUnitController& enemy) { unitAction->EnterRange(enemy); }
void UnitController::ExitRange(BaseUnitController& enemy) { unitAction->ExitRange(enemy); }

// Why run after somebody when another one is at hand?
void UnitController::EnterAttackRange(BaseUnitController& enemy) {
    if (targetController && !IsInReach() && OvrenUtils::IsAttackTargetType(enemy.moveType, attackTargeType))
        SetTarget(&enemy);
}

void UnitController::FirstDamage(BaseUnitController& enemy) {
    if (isBoss && initFinish) return;
    if (isBoss || !(IsInReach() || targetController == &enemy)) SetTarget(&enemy);
    if (isBoss) WakeUp();
}

// ---- Where it goes ----

void UnitController::UpdateMove() {
    if (!mUnitPathFinding) return;
    if (moveComplete) {
        if (delayOpenAgent < 0 && Clock::GameTime() >= waitsUntil_) MoveTo();
        return;
    }
    if (targetController && glm::distance(targetController->Owner().Position(), targetPoint) > kFollows) {
        targetPoint = targetController->Owner().Position();
        mUnitPathFinding->UnitMoveTo(targetPoint);
    } else if (mUnitPathFinding->IsStop()) {
        StopMove();
        waitsUntil_ = Clock::GameTime() + kWaits;
    }
}

void UnitController::MoveTo() {
    if (mUnitPathFinding->DisableObstacle())
        delayOpenAgent = kStepsToOpen;
    else
        Walk();
}

void UnitController::Walk() {
    delayOpenAgent = -1;
    moveComplete = false;
    PlayFighterAnimator(BehaviorStateName::Run);
    mUnitPathFinding->UnitMoveTo(targetPoint);
    PlayMoveSound();
}

void UnitController::StopMove() {
    delayOpenAgent = -1;
    moveComplete = true;
    if (mUnitPathFinding) {
        if (std::exchange(jumpFlag, false)) mUnitPathFinding->SetFastSpeed(false);
        mUnitPathFinding->DisableNavAgent();
    }
    const BehaviorStateName state = GetCurrentAnimatorStateName();
    if (state == BehaviorStateName::Run || state == BehaviorStateName::JumpAttack)
        PlayFighterAnimator(BehaviorStateName::Idle);
    if (moveSound) moveSound->InLowVol();
}

void UnitController::ModifyMoveSpeed(float percent) {
    if (mUnitPathFinding) mUnitPathFinding->ModifySpeed(originSpeed * (1 + percent / 100));
    BaseUnitController::ModifyMoveSpeed(percent);
}

// Some heroes leap at an enemy who is far enough away.
void UnitController::JumpJoinAttack() {
    if (jumpFlag || moveComplete || !canJump || !targetController) return;
    const float distance = weapon->GetTargetDistance(*targetController) - GetModelRadius();
    if (distance < kShortestLeap || distance > kLongestLeap) return;
    jumpFlag = true;
    PlayFighterAnimator(BehaviorStateName::JumpAttack);
    mUnitPathFinding->SetFastSpeed(true);
}

// ---- How it strikes ----

void UnitController::Attack() {
    if (!moveComplete) StopMove();
    if (FaceTarget() > kFacing || targetController->isInvisible) return;
    const std::string action = ChooseAttackAction();
    if (action.empty()) return;
    weapon->UpdateLastAttackTime();
    PlayFighterAnimator(UnitBehaviorStateController::TransferStateName(action));
    weapon->StarAttackUnit(*targetController, action);
}

// Turns towards the target, and says how many degrees are missing.
float UnitController::FaceTarget() {
    const Vector3 from = Owner().Position();
    Vector3 to = targetController->Owner().Position();
    to.y = from.y;
    if (glm::distance(from, to) < 0.01f) return 0;
    const float angle = AngleBetween(Owner().Forward(), to - from);
    if (angle <= kFacing)
        Owner().LookAt(to);
    else if (!turn_.IsActive())
        turn_ = Tweener::LookAt(&Owner(), to, angle / turnSpeed);
    return angle;
}

// One of its usual attacks, or of those that it has while it rages. Nothing when none reaches the target.
std::string UnitController::ChooseAttackAction() const {
    const bool isRaging = !attackRageNameGroup.empty() && std::ranges::any_of(buffDict, [](const auto& buff) {
        return FightBuffManager::Instance()->GetDataByID(buff.first)->GetChangeState() == 1;
    });
    std::vector<std::string> possible;
    for (const auto& [name, strikes] : isRaging ? attackRageNameGroup : attackNameGroup) {
        const int more = strikes.front()->GetAttackRange();
        if (more == 0 || weapon->GetTargetDistance(*targetController, static_cast<float>(more) / 1000) < 0)
            possible.push_back(name);
    }
    return possible.empty() ? "" : Dice::PickFrom(possible);
}

// ---- Bosses ----

// He sleeps until somebody comes near or hurts him.
void UnitController::LookForIntruders() {
    if (!isBoss) return;
    for (const auto& body : Physics::OverlapSphere(Owner().Position(), weapon->attackRange, Layers::Mask("Unit")))
        if (const auto unit = body->GetComponent<UnitController>(); unit && unit->group != group) return WakeUp();
}

void UnitController::WakeUp() {
    initFinish = true;
    if (!fightSkill || fightSkill->GetSkillCd() <= 0) return;
    const double rest = fightSkill->GetSkillCd() / 1000.0;
    CallEvery(rest, &UnitController::InitBossSkill, rest);
}

void UnitController::InitBossSkill() { RTSManager->UseSkill(*fightSkill, *this, Owner().Position()); }
