#include "battle/field/units/UnitController.h"

#include "battle/field/OvrenRTSManager.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/units/UnitAction.h"
#include "battle/field/units/UnitPathFinding.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "engine/Dice.h"
#include "gds/Army.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/UnitAttackConfig.h"

BIND(UnitController)

namespace {

// Number of battle steps for which a unit that has stood still waits before it walks. A standing unit leaves a hole in
// the navigation mesh, which closes meanwhile.
constexpr int kStepsToOpen = 3;
constexpr float kFacing = 10;       // maximum angle to the target at which the unit strikes, in degrees
constexpr float kShortestLeap = 3;  // a unit doesn't leap at a target nearer than this
constexpr float kNearGoal = 5;

}  // namespace

void UnitController::Step() {
    if (pauseFixUpdate || SkillStatus || !IsLive()) return;
    if (!initFinish) LookForIntruders();
    if (!initFinish || !weapon->IsAttack()) return;
    UpdateTarget();
    if (GetCurrentAnimatorStateName() == BehaviorStateName::Skill_One) return StandToCast();
    UpdateMove();
    if (delayOpenAgent >= 0 && delayOpenAgent-- == 0) LookAtTarget();
    if (IsInReach())
        Attack();
    else if (!HasArrived())
        JumpJoinAttack();
}

bool UnitController::IsInReach() const {
    return targetController && targetController->IsLive() && weapon->InRange(*targetController);
}

// ---- Choosing a target ----

// Keeps the current target if the unit can hit it. Otherwise, the unit takes another enemy if that one is in range or
// nearer.
void UnitController::UpdateTarget() {
    if (IsInReach()) return;
    const Vector3 goal = RTSManager->GetTargetPositionForGroup(group);
    if (targetController ? !targetController->IsLive() : targetPoint != goal) ResetTarget();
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
    if (!IsLive() || !enemy || DetermineRelations(enemy->group) != TargetState::Enemy) return;
    targetController = enemy;
    targetPoint = enemy->Owner().Position();
    delayOpenAgent = -1;
    moveComplete = true;
}

void UnitController::ResetTarget() {
    targetController = nullptr;
    targetPoint = RTSManager->GetTargetPositionForGroup(group);
    moveComplete = true;
}

void UnitController::EnterRange(BaseUnitController& enemy) { unitAction->EnterRange(enemy); }
void UnitController::ExitRange(BaseUnitController& enemy) { unitAction->ExitRange(enemy); }

// Handles an enemy that has come into range. If the current target is out of reach, the unit attacks this enemy
// instead.
void UnitController::EnterAttackRange(BaseUnitController& enemy) {
    if (targetController && !IsInReach() && OvrenUtils::IsAttackTargetType(enemy.moveType, attackTargeType))
        SetTarget(&enemy);
}

void UnitController::FirstDamage(BaseUnitController& enemy) {
    if (isBoss && initFinish) return;
    if (isBoss || !(IsInReach() || targetController == &enemy)) SetTarget(&enemy);
    if (isBoss) WakeUp();
}

// Stops a unit that casts its skill while it walks: otherwise it would slide on in the casting pose. After the
// animation, the unit walks on.
void UnitController::StandToCast() {
    if (!moveComplete) StopMove();
}

// ---- Movement ----

void UnitController::UpdateMove() {
    if (!moveComplete && targetController && targetController->Owner().Position() != targetPoint) {
        targetPoint = targetController->Owner().Position();
        delayOpenAgent = -1;
        MoveTo();
    }
    if (!moveComplete) {
        if (mUnitPathFinding.IsStop()) HasArrived() ? StopMove() : Halt();
    } else if (!IsInReach() && !HasArrived() && delayOpenAgent < 0) {
        MoveTo();
    }
}

// Returns whether a unit without a target is near enough to its destination. Other units may stand at the destination
// itself.
bool UnitController::HasArrived() const {
    return !targetController && glm::distance(Owner().Position(), targetPoint) < kNearGoal;
}

void UnitController::MoveTo() {
    const bool hasStood = mUnitPathFinding.IsOpenObstacle();
    mUnitPathFinding.DisaleObstacle();
    if (hasStood)
        delayOpenAgent = kStepsToOpen;
    else
        LookAtTarget();
    PlayMoveSound();
}

// Lets the unit walk to targetPoint, or change its way if this destination has changed.
void UnitController::LookAtTarget() {
    if (!jumpFlag && GetCurrentAnimatorStateName() != BehaviorStateName::Run)
        PlayFighterAnimator(BehaviorStateName::Run);
    mUnitPathFinding.UnitMoveTo(targetPoint);
    moveComplete = false;
    if (subUnit) AttackLookAtTarget(targetPoint);
}

void UnitController::StopMove() {
    Halt();
    if (IsRunning()) PlayFighterAnimator(BehaviorStateName::Idle);
}

// Stops the unit's movement, but not the animation that shows it running. This suffices if another unit blocks the way,
// because the unit tries again in a moment.
void UnitController::Halt() {
    StopJumpAttack();
    delayOpenAgent = -1;
    mUnitPathFinding.DisableNavAgent();
    moveComplete = true;
    PauseMoveSound();
}

bool UnitController::IsRunning() const {
    const BehaviorStateName state = GetCurrentAnimatorStateName();
    return state == BehaviorStateName::Run || state == BehaviorStateName::JumpAttack;
}

void UnitController::ModifyAnimatorMoveSpeed(float rate) {
    BaseUnitController::ModifyAnimatorMoveSpeed(rate);
    mUnitPathFinding.ModifySpeed(mUnitPathFinding.GetUnitSpeed() * (rate / 100 + 1));
    if (jumpFlag)
        mUnitPathFinding.SetFastSpeed();
    else if (initFinish && !pauseFixUpdate && IsLive())  // a stunned unit must not leap
        JumpJoinAttack();
}

// Returns whether the unit should leap now. Without a target, it leaps ahead. With a target, it leaps only if the
// target is far enough away.
bool UnitController::IsJump() const {
    if (!canJump || !targetController) return canJump;
    const Vector3 target = targetController->Owner().Position();
    return weapon->GetTargetDistance(target, Owner().Position(), GetModelRadius()) >= kShortestLeap;
}

void UnitController::JumpJoinAttack() {
    if (jumpFlag || !IsJump()) return;
    jumpFlag = true;
    PlayFighterAnimator(BehaviorStateName::JumpAttack);
    mUnitPathFinding.SetFastSpeed();
}

void UnitController::StopJumpAttack() {
    if (std::exchange(jumpFlag, false)) mUnitPathFinding.SetNormalSpeed();
}

// ---- Attacks ----

void UnitController::Attack() {
    if (!mUnitPathFinding.IsOpenObstacle() || !moveComplete || IsRunning()) StopMove();
    const Vector3 target = targetController->Owner().Position();
    if (CalTargetAngle() > kFacing) return AttackLookAtTarget(target);
    Face(target);
    if (!IsAttackTarget()) return PlayFighterAnimator(BehaviorStateName::Idle);
    targetPoint = target;
    const std::string action = ChooseAttackAction();
    if (action.empty()) return;
    weapon->UpdateLastAttackTime();
    PlayFighterAnimator(UnitBehaviorStateController::TransferStateName(action));
    weapon->StarAttackUnit(*targetController, action);
}

float UnitController::CalTargetAngle() const {
    Vector3 way = targetController->Owner().Position() - GetFacing().Position();
    way.y = 0;
    return glm::length(way) < 0.01f ? 0 : AngleBetween(GetFacing().Forward(), way);
}

void UnitController::AttackLookAtTarget(Vector3 point) {
    const Vector3 from = GetFacing().Position();
    point.y = from.y;
    if (glm::distance(from, point) < 0.01f) return;
    if (subUnit) return subUnit->UpdateRotation(OvrenUtils::CalTargetQuaternion(from, point), point);
    if (!turn_.IsActive()) turn_ = Tweener::LookAt(&Owner(), point, CalTargetAngle() / turnSpeed);
}

// Returns the name of a random attack that reaches the target, or an empty name if none does. While a buff makes the
// unit rage, only its rage attacks count.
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

// Wakes a boss when a unit of the player comes near. A hit also wakes the boss; see FirstDamage.
void UnitController::LookForIntruders() {
    if (!isBoss) return;
    for (const auto& unit : FindUnitsAround(Owner().Position(), weapon->attackRange))
        if (const auto parent = unit->Owner().Parent(); parent && parent->Name() == "selfUnit") return WakeUp();
}

void UnitController::WakeUp() {
    initFinish = true;
    AudioManager::SilenceShots();  // so that the boss's signal is heard above them
    AudioManager::PlaySfx(signal);
    if (!fightSkill || fightSkill->GetSkillCd() <= 0) return;
    const double rest = fightSkill->GetSkillCd() / 1000.0;
    CallEvery(rest, &UnitController::InitBossSkill, rest);
}

void UnitController::InitBossSkill() { RTSManager->UseSkill(*fightSkill, *this, Owner().Position()); }
