/*
 * Drives an animator through one switch per state and tracks the state it is in. StartPlayAnimator
 * records the wanted state and sets its switch. When the animator enters or leaves a state,
 * FighterState translates the name and calls StateEnter or StateExit, which bring the record and
 * the switches into line. Without an animator, the wanted state is still recorded, but nothing
 * reports back.
 */
#include "battle/field/UnitBehaviorStateController.h"

#include "engine/motion/Animator.h"

BIND(FighterState)

namespace {

// Each state with the switch that the animator has for it.
struct NamedState {
    BehaviorStateName state;
    std::string_view name, parameter;
};
// The order must match BehaviorStateName, because Find uses the enum's value as index: Conk is 9
// and must stay the tenth entry.
constexpr NamedState kStates[] = {
    {BehaviorStateName::Idle, "Idle", "idle_1"},
    {BehaviorStateName::Run, "Run", "run_1"},
    {BehaviorStateName::Attack, "Attack", "attack_1"},
    {BehaviorStateName::Attack_Two, "Attack_Two", "attack_2"},
    {BehaviorStateName::Attack_Three, "Attack_Three", "attack_3"},
    {BehaviorStateName::Die, "Die", "die_1"},
    {BehaviorStateName::Skill_One, "Skill_One", "skill_1"},
    {BehaviorStateName::Skill_Two, "Skill_Two", "skill_2"},
    {BehaviorStateName::Skill_Three, "Skill_Three", "skill_3"},
    {BehaviorStateName::Conk, "Conk", "conk"},
    {BehaviorStateName::Fall, "Fall", "fall_1"},
    {BehaviorStateName::JumpAttack, "JumpAttack", "jumpattack"},
    {BehaviorStateName::Attack_Four, "Attack_Four", "attack_4"},
    {BehaviorStateName::Attack_Five, "Attack_Five", "attack_5"},
};

const NamedState& Find(BehaviorStateName state) { return kStates[static_cast<size_t>(state)]; }

}  // namespace

void FighterState::OnStateEnter(Animator&, const AnimatorStateInfo& state) {
    stateEnter(UnitBehaviorStateController::TransferStateName(state.name));
}

void FighterState::OnStateExit(Animator&, const AnimatorStateInfo& state) {
    stateExit(UnitBehaviorStateController::TransferStateName(state.name));
}

UnitBehaviorStateController::UnitBehaviorStateController(Handle<Animator> animator) : animator_(std::move(animator)) {
    if (!animator_) return;
    for (const auto& behaviour : animator_->GetBehaviours<FighterState>()) {
        behaviour->stateEnter = {this, &UnitBehaviorStateController::StateEnter};
        behaviour->stateExit = {this, &UnitBehaviorStateController::StateExit};
    }
}

void UnitBehaviorStateController::StartPlayAnimator(BehaviorStateName state) {
    // Clears every switch first, so that no earlier request stays on beside the new one.
    for (const NamedState& other : kStates) SetStateValue(other.state, false);
    mCurrentStateName = state;
    SetStateValue(state, true);
    // The speed reaches the animator only here, so SetAttackSpeed doesn't change a strike that is
    // already running.
    if (animator_) animator_->SetFloat("attackfloat", attackSpeed);
}

void UnitBehaviorStateController::ModifyMoveSpeed(float percent) {
    // 20 percent gives a factor of 1.2, and -100 gives 0.
    if (animator_) animator_->SetFloat("movefloat", 1 + percent / 100);
}

// The animator may also have gone there by itself.
void UnitBehaviorStateController::StateEnter(BehaviorStateName state) {
    // If the animator went from Attack to Idle by itself, attack_1 is switched off here, but
    // idle_1 is not switched on.
    if (mCurrentStateName != state) SetStateValue(mCurrentStateName, false);
    mCurrentStateName = state;
}

void UnitBehaviorStateController::StateExit(BehaviorStateName state) {
    // The switch goes off before onExit, so that a handler can start the same state again without
    // having it cleared afterwards.
    SetStateValue(state, false);
    onExit(state);
}

void UnitBehaviorStateController::SetStateValue(BehaviorStateName state, bool value) {
    if (animator_) animator_->SetBool(Find(state).parameter, value);
}

BehaviorStateName UnitBehaviorStateController::TransferStateName(std::string_view name) {
    const auto found = std::ranges::find(kStates, name, &NamedState::name);
    // Leaving a state with an unknown name is therefore reported as leaving Idle.
    return found == std::end(kStates) ? BehaviorStateName::Idle : found->state;
}

std::string_view UnitBehaviorStateController::NameOf(BehaviorStateName state) { return Find(state).name; }
