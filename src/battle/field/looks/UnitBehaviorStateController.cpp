/*
 * Keeps a fighter's current action and its animator in step, in both directions. StartPlayAnimator
 * clears the old parameters and sets the one for the new action; changes made by the animator come
 * back through the FighterState behaviours to StateEnter and StateExit. Bind has to run first,
 * since it connects these callbacks. Effects and sounds are stored by the name of their state:
 * InitParticleEffectObject fills both dictionaries, and the methods that play or stop them look
 * them up there.
 */
#include "battle/field/looks/UnitBehaviorStateController.h"

#include "battle/field/looks/StateBehaviours.h"
#include "battle/field/units/BaseUnitController.h"
#include "core/AudioManager.h"
#include "engine/motion/Animator.h"
#include "engine/render/ParticleSystem.h"

BIND(FighterState, stateName, particles, rootNames, musicPaths)

namespace {

// An action of a fighter, with its name and the animator's parameter that starts it.
struct NamedState {
    BehaviorStateName state;
    std::string_view name, parameter;
};
// Find uses the enum value as an index, so the entries must stand in the order of
// BehaviorStateName, without gaps. The names must equal the words of AnimatorStateName, because
// TransferStateName compares them.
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

// The index isn't checked: `state` must have an entry in kStates.
const NamedState& Find(BehaviorStateName state) { return kStates[static_cast<size_t>(state)]; }

// True for Attack up to Attack_Five, but not for JumpAttack, whose name begins differently.
bool IsAttack(BehaviorStateName state) { return Find(state).name.starts_with("Attack"); }

std::string_view WordOf(AnimatorStateName state) {
    // The words are the names of the enum's values. A value beyond them gives an empty word, which
    // TransferStateName turns into Idle.
    const auto words = FieldTypeOf<AnimatorStateName>().names;
    return static_cast<size_t>(state) < words.size() ? words[static_cast<size_t>(state)] : "";
}

}  // namespace

void UnitBehaviorStateController::Bind(BaseUnitController& unit) {
    // The unit is stored even if there is no animator, as StateExit needs it.
    unitController = &unit;
    if (!animator_) return;
    for (const auto& behaviour : animator_->GetBehaviours<FighterState>()) {
        behaviour->stateEnter = {this, &UnitBehaviorStateController::StateEnter};
        behaviour->stateExit = {this, &UnitBehaviorStateController::StateExit};
    }
}

// ---- States ----

void UnitBehaviorStateController::StartPlayAnimator(BehaviorStateName state) {
    // The reset must come first, or it would clear the parameter that is set below. The current
    // state changes at once, before the animator gets there, so IsAttackState and IsSkillState
    // already answer for the new action.
    ResetAllState();
    mCurrentStateName = state;
    SetStateValue(state, true);
}

// Clears the animator's parameters for all actions, except for the fourth and the fifth attack. These end only with
// their animations.
void UnitBehaviorStateController::ResetAllState() {
    for (const NamedState& other : kStates)
        if (other.state < BehaviorStateName::Attack_Four) SetStateValue(other.state, false);
    // "win" has no entry in kStates, so the loop doesn't reach it.
    if (animator_) animator_->SetBool("win", false);
}

bool UnitBehaviorStateController::IsAttackState() const { return IsAttack(mCurrentStateName); }
bool UnitBehaviorStateController::IsSkillState() const { return NameOf(mCurrentStateName).starts_with("Skill"); }

// Adopts the state that the animator has entered: the animator sometimes changes its state by itself, for example at
// the end of an attack.
void UnitBehaviorStateController::StateEnter(const FighterState& state) {
    const BehaviorStateName entered = TransferAnimatorStateName(state.stateName);
    // Without this, the parameter of the action that was left could start it again. If the
    // animator goes from Attack to Idle by itself, "attack_1" is cleared here and Idle becomes the
    // current state.
    if (mCurrentStateName != entered) SetStateValue(mCurrentStateName, false);
    mCurrentStateName = entered;
    // Only Attack itself notifies; entering Attack_Two or another variant doesn't.
    if (state.stateName == AnimatorStateName::Attack) notifyCalDamage();
}

void UnitBehaviorStateController::StateExit(const FighterState& state) {
    // An animator state without an entry in kStates counts as Idle, so its end clears "idle_1".
    SetStateValue(TransferAnimatorStateName(state.stateName), false);
    if (state.stateName == AnimatorStateName::Skill_One && unitController) unitController->ResumeBattle();
}

void UnitBehaviorStateController::SetStateValue(BehaviorStateName state, bool value) {
    if (!animator_) return;
    // The speed is set before the parameter that starts the attack, so the animation begins at the
    // right pace. JumpAttack and the skills leave it alone.
    if (value && IsAttack(state)) animator_->SetFloat("attackfloat", attackSpeed);
    animator_->SetBool(Find(state).parameter, value);
}

// ---- Speeds ----

void UnitBehaviorStateController::InitAttackSpeed(float speed) { usualAttackSpeed_ = attackSpeed = speed; }

void UnitBehaviorStateController::ModifyAttackSpeed(float rate) {
    // `rate` is a percentage on top of the usual speed, not of the current one, so changes don't
    // add up. With a usual speed of 2, a rate of 50 gives 3, a following -50 gives 1, and 0 brings
    // back 2.
    attackSpeed = usualAttackSpeed_ * (rate / 100 + 1);
    if (animator_) animator_->SetFloat("attackfloat", attackSpeed);
}

void UnitBehaviorStateController::ModifyMoveSpeed(float rate) {
    // A rate of -30 gives the factor 0.7. Unlike the attack speed, it isn't stored, so the call
    // has no effect without an animator.
    if (animator_) animator_->SetFloat("movefloat", rate / 100 + 1);
}

// ---- Effects and sounds of the states ----

void UnitBehaviorStateController::InitParticleEffectObject(const FighterState& state) {
    const std::string name(WordOf(state.stateName));
    // The search for parts starts at the animator's parent, so it covers the animator's object and
    // its siblings. An animator must be present here.
    const auto model = animator_->Owner().Parent();
    // A second call for the same state replaces the list instead of extending it.
    auto& systems = mParticleDict[name] = {};
    for (size_t i = 0; i < state.particles.size(); ++i) {
        const auto copy = state.particles[i]->Instantiate();
        // `rootNames` may be shorter than `particles`; effects beyond its end stay where they were
        // created.
        if (i < state.rootNames.size() && model) HangOnPart(*copy, *model, state.rootNames[i]);
        std::ranges::copy(copy->GetComponentsInChildren<ParticleSystem>(true), std::back_inserter(systems));
    }
    mMusicsDict[name] = state.musicPaths;
}

void UnitBehaviorStateController::PlayParticleEffect(const std::string& name) {
    // For an unknown name, the lookup adds an empty list, so nothing plays.
    for (const auto& system : mParticleDict[name]) {
        // StopParticleEffect deactivates these objects, so they have to be active again before
        // Play.
        system->Owner().SetActive(true);
        system->Play();
    }
}

void UnitBehaviorStateController::StopParticleEffect(const std::string& name) {
    // The systems stay in the dictionary, ready for the next PlayParticleEffect.
    for (const auto& system : mParticleDict[name]) system->Owner().SetActive(false);
}

void UnitBehaviorStateController::PlayMusicEffect(const std::string& name) {
    for (const std::string& sound : mMusicsDict[name])
        AudioManager::PlayPVEFXSound(sound, animator_->Owner().Position());
}

// After this, the Play methods find nothing until InitParticleEffectObject fills the dictionaries
// again.
void UnitBehaviorStateController::Destory() {
    mParticleDict.clear();
    mMusicsDict.clear();
}

// ---- Names ----

BehaviorStateName UnitBehaviorStateController::TransferAnimatorStateName(AnimatorStateName state) {
    // The two enums are matched by word and not by number, so their values may be in different
    // orders.
    return TransferStateName(WordOf(state));
}

BehaviorStateName UnitBehaviorStateController::TransferStateName(std::string_view name) {
    const auto found = std::ranges::find(kStates, name, &NamedState::name);
    // The match is exact, including upper and lower case: "attack" isn't found and gives Idle.
    return found == std::end(kStates) ? BehaviorStateName::Idle : found->state;
}

// The view points into the constant table, so it stays valid after the call.
std::string_view UnitBehaviorStateController::NameOf(BehaviorStateName state) { return Find(state).name; }
