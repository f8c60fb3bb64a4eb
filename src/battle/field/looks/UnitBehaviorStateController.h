#pragma once
#include "engine/motion/StateBehaviour.h"

class BaseUnitController;
namespace engine {
class ParticleSystem;
}  // namespace engine

// The visible actions of a fighter.
enum class BehaviorStateName : int32_t {
    Idle = 0,
    Run = 1,
    Attack = 2,
    Attack_Two = 3,
    Attack_Three = 4,
    Die = 5,
    Skill_One = 6,
    Skill_Two = 7,
    Skill_Three = 8,
    Conk = 9,
    Fall = 10,
    JumpAttack = 11,
    Attack_Four = 12,
    Attack_Five = 13,
};

// The states of a fighter's animator. Several of them count as BehaviorStateName::Idle.
enum class AnimatorStateName : int32_t {
    Idle_One,
    Idle_Two,
    Run,
    Attack,
    Attack_Two,
    Attack_Three,
    Attack_Idle,
    Die,
    Skill_One,
    Skill_Sub_One,
    Skill_Two,
    Skill_Three,
    Conk,
    Fall,
    Up,
    None,
    JumpAttack,
    Attack_Four,
    Attack_Five,
};

// Reports to the battle when a fighter's animator enters or leaves a state.
class FighterState : public StateBehaviour {
public:
    AnimatorStateName stateName = AnimatorStateName::Idle_One;
    std::vector<Ref<Template>> particles;  // templates of the state's effects; the game doesn't show them so far
    std::vector<std::string> rootNames;    // for each effect, the part of the model that it is attached to
    std::vector<std::string> musicPaths;
    Delegate<void(const FighterState&)> stateEnter, stateExit;

    void OnStateEnter(Animator&, const AnimatorStateInfo&) override { stateEnter(*this); }
    void OnStateExit(Animator&, const AnimatorStateInfo&) override { stateExit(*this); }

private:
    BOUND(FighterState)
};

// Plays the animations of one of a fighter's models. It also follows the animator, because some animations end by
// themselves, such as attacks.
class UnitBehaviorStateController : public Object {
public:
    explicit UnitBehaviorStateController(Handle<Animator> animator) : animator_(std::move(animator)) {}
    // Follows the animator's states from now on; `unit` acts again when its skill's animation ends.
    void Bind(BaseUnitController& unit);

    void StartPlayAnimator(BehaviorStateName state);
    void ResetAllState();
    BehaviorStateName GetCurrentStateName() const { return mCurrentStateName; }
    bool IsAttackState() const;
    bool IsSkillState() const;
    // Sets the function that is called each time the animation `Attack` starts, but not for `Attack_Two` and the
    // others. The game itself sets none.
    void RegisterDamageHandler(Delegate<void()> handler) { notifyCalDamage = std::move(handler); }

    float GetAttackSpeed() const { return attackSpeed; }
    void InitAttackSpeed(float speed);   // sets the speed of the attack animation, from the next strike on
    void ModifyAttackSpeed(float rate);  // `rate`: percentage added to the speed set by InitAttackSpeed
    void ModifyMoveSpeed(float rate);

    // ---- Effects and sounds, by the state's name. Of these functions, the game itself only uses Destory.

    void InitParticleEffectObject(const FighterState& state);
    void PlayParticleEffect(const std::string& name);
    void StopParticleEffect(const std::string& name);
    void PlayMusicEffect(const std::string& name);
    void Destory();  // forgets the effects and sounds of all states

    static BehaviorStateName TransferStateName(std::string_view name);  // returns the action with this name, or Idle
    static BehaviorStateName TransferAnimatorStateName(AnimatorStateName state);
    static std::string_view NameOf(BehaviorStateName state);

private:
    void StateEnter(const FighterState& state);
    void StateExit(const FighterState& state);
    void SetStateValue(BehaviorStateName state, bool value);

    Handle<Animator> animator_;  // the model's animator; nothing for a model without animations, such as a tower
    Handle<BaseUnitController> unitController;
    BehaviorStateName mCurrentStateName = BehaviorStateName::Idle;
    float usualAttackSpeed_ = 1, attackSpeed = 1;
    Delegate<void()> notifyCalDamage;
    std::map<std::string, std::vector<Handle<ParticleSystem>>> mParticleDict;
    std::map<std::string, std::vector<std::string>> mMusicsDict;
};
