#pragma once
#include <string>
#include <string_view>

#include "engine/motion/StateBehaviour.h"

// What a fighter can be seen doing.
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

// Tells the battle that a fighter's animator has come into a state, or left it.
class FighterState : public StateBehaviour {
public:
    Delegate<void(BehaviorStateName)> stateEnter, stateExit;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state) override;

private:
    BOUND(FighterState)
};

// Moves a fighter's model as the battle wants it, and knows what it really does: a strike ends by itself.
class UnitBehaviorStateController : public Object {
public:
    explicit UnitBehaviorStateController(Handle<Animator> animator);

    void StartPlayAnimator(BehaviorStateName state);
    BehaviorStateName GetCurrentStateName() const { return mCurrentStateName; }
    Delegate<void(BehaviorStateName)> onExit;  // it has done with something

    float GetAttackSpeed() const { return attackSpeed; }
    void SetAttackSpeed(float speed) { attackSpeed = speed; }  // counts from the next strike on
    void ModifyMoveSpeed(float percent);                       // faster than usual

    static BehaviorStateName TransferStateName(std::string_view name);  // Idle for one that it does not know
    static std::string_view NameOf(BehaviorStateName state);

private:
    void StateEnter(BehaviorStateName state);
    void StateExit(BehaviorStateName state);
    void SetStateValue(BehaviorStateName state, bool value);

    Handle<Animator> animator_;
    BehaviorStateName mCurrentStateName = BehaviorStateName::Idle;
    float attackSpeed = 1;
};
