#pragma once
#include "battle/field/looks/FigureLook.h"
#include "battle/field/units/BaseUnitController.h"
#include "battle/field/units/UnitPathFinding.h"

class ParticleController;
class SoundPlayLogic;
namespace Ovren::GDS {
class FightSkill;
}

// A hero, the titan, a boss or one unit of troops. It marches towards the other side and fights the enemies that it
// meets. A hero casts the active skill on the player's order, a boss without any order.
class UnitController : public BaseUnitController {
public:
    // ---- Set by the code that builds the unit

    std::string name = "Unit";
    std::vector<float> subOffsets;  // x, y, z of the unit's second model, such as a turret, relative to the unit
    bool alwaysLookAtTarget = false;
    static constexpr int kWithLeader = 5;  // every fifth soldier or husk of a stack is a leader
    bool isBoss = false;    // whether the unit is a boss, who waits until the player's units come near or attack
    float originSpeed = 0;
    int acceleration = 0;
    bool canJump = false;                           // whether the unit leaps at enemies
    float reliveCD = 0;                             // seconds until a fallen hero comes back to life; 0: never
    float fallTime = 0;                             // seconds that the dead unit takes to sink into the ground
    std::string permanentSoundName, moveSoundName;  // sound of the unit's engine; sound of its steps
    std::string signal;                             // sound with which a boss wakes
    std::string voice;  // sound with which a hero greets; the names of the hero's other calls begin with it

    // ---- Used by other classes

    // Where the unit's model stands, relative to the unit's position. In a crowd, RTSUnitManager::SpreadFigures moves
    // the models apart, but not the units.
    Vector3 aside{0};
    int reliveCount = 0;  // how often the hero has fallen so far; stays 0 if the hero can't come back to life
    Ref<Ovren::GDS::FightSkill> fightSkill;  // the active skill of a hero or boss; set when the unit has entered
    void SetTarget(const Handle<BaseUnitController>& enemy);
    bool IsInReach() const;  // whether the unit's weapon reaches its target
    bool IsAttackTarget() const { return targetController && !targetController->isInvisible; }
    void ResumeBattleFindTarget() { ResumeBattle(); }
    void InitModelPosition();  // turns the unit towards the enemy's side
    void FighterDie();         // kills the unit, whatever its health is; a hero with a reliveCD comes back
    bool IsWaitingToRelive() const { return IsCallPending(&UnitController::ReliveHero); }
    void ReliveHero();                  // brings a fallen hero back to life
    bool CheckMoveSoundInPlay() const;  // whether the movement sound is below its full volume
    void ShowHoloEffect();              // shows the unit as a hologram at first
    // Lets a hero of the player call, for example because of "_strikes". Not every skill comes with a call.
    void Call(std::string_view why);
    void ShowProfile(Vector3 view);  // lets a hero's face be seen; `view` is the direction in which the camera looks
    // Turns the unit's model to the figure of `enemy`, which may stand elsewhere than the enemy itself.
    void FaceFigure(const BaseUnitController& enemy);
    void SetTargeted(bool isNowTargeted);  // shows or hides the ring around a husk that a hero strikes
    void EndProfile() { TurnModel(0); }  // lets the model look where the unit does
    void EndBattle();                    // stops the unit for good
    // Lets the unit of a beaten enemy fall, away from its exploding base. The fight is over, so it doesn't count.
    void FallWithBase(Vector3 base);
    void RunAway(Vector3 place);  // the unit stops fighting and runs to `place`
    void CheerAt(Vector3 place);  // the unit stands at `place`, and celebrates the victory before the camera

    void Damage(const Hit& hit) override;
    void FirstDamage(BaseUnitController& enemy) override;
    void StopMove() override;
    void EnterRange(BaseUnitController& enemy) override;
    void ExitRange(BaseUnitController& enemy) override;
    void EnterAttackRange(BaseUnitController& enemy) override;

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

protected:
    void Step() override;
    void ModifyAnimatorMoveSpeed(float rate) override;

private:
    BOUND(UnitController)

    // ---- Fighting (UnitController.cpp)

    void UpdateTarget();
    void ResetTarget();
    void StandToCast();
    void UpdateMove();
    void MoveTo();
    void LookAtTarget();
    void Halt();
    bool HasArrived() const;
    bool IsRunning() const;
    bool IsJump() const;
    void JumpJoinAttack();
    void StopJumpAttack();
    void Attack();
    float CalTargetAngle() const;
    void AttackLookAtTarget(Vector3 point);
    std::string ChooseAttackAction() const;
    void LookForIntruders();
    void WakeUp();
    void InitBossSkill();

    // ---- Coming and going (UnitControllerLife.cpp)

    void InitData();
    void PlaceSubUnit();
    void CheckHeroCombo();
    void Highlight();
    void StandOut();
    void TurnModel(float angle);
    void StartBattle();
    void FallFromSky();
    void InitSkills();
    void InitAttackSpeed();
    void ShowFallen(bool isFallen);
    void RaiseDust();
    void ThrowBack(Vector3 from, bool isSkill);
    void WaitToRelive();
    Routine LightFallen();
    void InActivieModel();

    void PlayPermanentSound();
    void PausePermanentSound();
    void RecyclePermanentSound();
    void PlayMoveSound();
    void PauseMoveSound();
    void RecycleMoveSound();

    Vector3 targetPoint{0};   // the unit's destination
    int delayOpenAgent = -1;  // battle steps until the unit starts to walk; below 0 if it isn't about to start
    bool jumpFlag = false;    // whether the unit is leaping at an enemy
    Tweener turn_;
    UnitPathFinding mUnitPathFinding;
    bool isFallen_ = false, isSinking_ = false;

    Hologram hologram_;
    Ref<Material> outline_;  // bright outline of a hero or boss; null for other units
    Handle<ParticleController> reliveEffect;
    Handle<SoundPlayLogic> permanentSound, moveSound;
    double lastCry_ = -1e9;  // when the hero last called with a skill, in game time
};
