#pragma once
#include "battle/field/BaseUnitController.h"
#include "engine/motion/Tweener.h"

class SoundPlayLogic;
class UnitPathFinding;
namespace Ovren::GDS {
class FightSkill;
}

// A hero, the titan, a boss or one unit of troops. It marches towards the other side, fights whom it meets, and casts
// its skill when the player says so; a boss does it by himself.
class UnitController : public BaseUnitController {
public:
    UnitController();
    ~UnitController() override;

    // ---- What whoever builds it knows

    bool isBoss = false;  // it guards the place of the enemy's base, and waits there
    float originSpeed = 0;
    int acceleration = 0;
    bool canJump = false;                           // it leaps at enemies
    float reliveCD = 0;                             // seconds until a hero comes back to life; 0: never
    float fallTime = 0;                             // seconds in which it sinks away in the end
    std::string permanentSoundName, moveSoundName;  // its engine, and its steps

    // ---- What others ask of it

    int reliveCount = 0;                     // how often it has come back to life
    Ref<Ovren::GDS::FightSkill> fightSkill;  // heroes and bosses, once they have entered
    void SetTarget(const Handle<BaseUnitController>& enemy);
    void FighterDie();      // whatever its health is
    void ShowHoloEffect();  // it appears as light at first
    void EndBattle();       // it stands still for good

    void Damage(const Hit& hit) override;
    void OvrenFixedUpdate() override;
    void FirstDamage(BaseUnitController& enemy) override;
    void StopMove() override;
    void EnterRange(BaseUnitController& enemy) override;
    void ExitRange(BaseUnitController& enemy) override;
    void EnterAttackRange(BaseUnitController& enemy) override;

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

protected:
    void ModifyMoveSpeed(float percent) override;

private:
    BOUND(UnitController)

    // ---- Fighting (UnitController.cpp)

    Routine StepLater();
    void Step();
    bool IsInReach() const;
    void UpdateTarget();
    void ResetTarget();
    void UpdateMove();
    void MoveTo();
    void Walk();
    void JumpJoinAttack();
    void Attack();
    float FaceTarget();
    std::string ChooseAttackAction() const;
    void LookForIntruders();
    void WakeUp();
    void InitBossSkill();

    // ---- Coming and going (UnitControllerLife.cpp)

    void StartBattle();
    void InitSkills();
    void InitAttackSpeed();
    void ReliveHero();
    void InActivieModel();
    void PlayMoveSound();

    Vector3 targetPoint{0};   // where it goes
    int delayOpenAgent = -1;  // steps until it walks; below 0: it does, or need not
    double waitsUntil_ = 0;   // somebody has stood in its way
    bool jumpFlag = false;    // it leaps at somebody
    Tweener turn_;
    Ref<UnitPathFinding> mUnitPathFinding;  // nothing for one that cannot move
    bool isFallen_ = false;

    Ref<Material> holoMat;  // while it appears
    float holoAlpha_ = 0;
    Handle<SceneObject> reliveEffect;
    Handle<SoundPlayLogic> permanentSound, moveSound;
};
