#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "battle/field/looks/UnitBehaviorStateController.h"
#include "engine/OrderedMap.h"

class BaseSubUnit;
class BaseWeapon;
class HpController;
class OvrenRTSManager;
class PassiveSkillManager;
class UnitAction;
class UnitModelConfig;
namespace Ovren::GDS {
class EffectConfig;
class UnitAttackConfig;
}  // namespace Ovren::GDS
namespace RTS {
class Buff;
}
namespace engine {
class CapsuleCollider;
class Material;
class Renderer;
}  // namespace engine

enum class AttackMode : int32_t { NormalAttack = 1, SkillAttack = 2 };

enum class MoveType : int32_t { Walk = 1, Moter = 2, Fly = 3 };
enum class TargetState : int32_t { Ally = 0, Neutral = 1, Enemy = 2, Self = 3, Undecided = 4 };

class BaseUnitController;

// A hit on a unit, with its damage, its attacker and its effects.
struct Hit {
    AttackMode mode = AttackMode::NormalAttack;
    float damage = 0;  // before the unit's defence
    int attackType = 0;
    Handle<BaseUnitController> attacker;
    std::string effect, sound;  // seen and heard where it hits; empty or "na": none
};

// Base of everything that fights: heroes, troops, towers and bases. It can be hurt, carry buffs, and strike with its
// weapon. The code that creates it fills in its identity and its strength.
class BaseUnitController : public Component {
public:
    // Strikes of one attack; each deals a part of the damage.
    using Strikes = std::vector<Ref<Ovren::GDS::UnitAttackConfig>>;

    BaseUnitController();

    // ---- Identity of the unit

    int id = 0;                            // in Army, HeroNew or Tower
    int saveKey = 0;                       // its number in this battle, from 1
    int group = 0;                         // its side: its manager's Attack_Group or Defender_Group
    int team = 0;                          // shared by all units of a stack
    bool isHero = false, isTitan = false;  // `isHero` is also true for the titan
    bool isBase = false;                   // a building whose fall may decide the battle
    Handle<OvrenRTSManager> RTSManager;
    const std::string& MyKey();  // "group_team_saveKey", as it was when first asked
    TargetState DetermineRelations(int g) const { return g == group ? TargetState::Self : TargetState::Enemy; }

    // ---- Strength of the unit

    float health = 100, maxHealth = 100;
    float defenseModifyValue = 0;
    int armorType = 0, weaponType = 0;
    std::array<float, 4> attributes{};            // only for heroes: strength, agility, intelligence, tenacity
    float GetAttribute(int mainAttribute) const;  // as tables name them, from 1; 0 for any other number
    // Share by which all attributes together strengthen skills and healing.
    static float GetSkillRatio(const std::array<float, 4>& attributes);
    int moveType = 1, attackTargeType = 0;  // how it moves, and what it can reach (OvrenUtils::IsAttackTargetType)
    float turnSpeed = 0;                    // degrees a second
    Ref<BaseWeapon> weapon;                 // bases have none
    Ref<PassiveSkillManager> passiveSkillManager;

    bool IsLive() const { return health > 0; }
    float GetHealthRatio() const { return health / maxHealth; }
    float GetModelRadius() const;
    float GetModelHeight() const;

    // ---- Current state and target

    Handle<BaseUnitController> targetController;  // the enemy that it fights
    Ref<UnitAction> unitAction;                   // keeps the enemies in sight
    bool isInvisible = false;                     // other units can't choose it as their target
    bool SkillStatus = false;                     // the unit is casting a skill
    bool IsStop() const { return moveComplete; }
    Signal<float> HpRefresh;  // after each hit, with the part of its health that is left
    Signal<BaseUnitController&> OnDie;

    // ---- Damage and buffs (BaseUnitControllerDamage.cpp, BaseUnitControllerBuffs.cpp)

    static constexpr int kDamages = 1;  // the only action that does something
    void TakeAction(int actionType, const Hit& hit);
    virtual void Damage(const Hit& hit);
    void AttackUnit(float damage);  // call this when it has dealt this damage: a buff may turn it into health
    float GetDamageVal(float attackDamage) const;  // damage that remains after its defence

    void AddBuff(int buffId, const Handle<BaseUnitController>& from = nullptr);
    // Heals the unit when the buff takes effect.
    void CheckAddBlood(int buffId, const Handle<BaseUnitController>& from = nullptr);
    bool HasBuff(int buffId) const { return buffDict.contains(buffId); }

    void PauseBattle();  // stops the unit until ResumeBattle
    void ResumeBattle();
    // Plays a state by its name. "Fall" throws it back from the place, "Conk" stuns it.
    void TakeAnimator(std::string_view animationName, Vector3 from = Vector3(0), float distance = 0);

    // ---- Animations and attacks

    void PlayFighterAnimator(BehaviorStateName state);
    void PlaySkillAnimator();  // the unit stands still meanwhile
    float GetAttackSpeed() const;
    const Strikes* GetAttackConfigForAttackName(std::string_view attackName) const;
    Handle<SceneObject> GetAttackPointGoForName(std::string_view name) const;  // a part of its model, or nothing
    std::vector<Handle<SceneObject>> GetAllAttackPoint() const;                // only those of its main model
    SceneObject& GetFacing() const;       // the part that turns to the target: the sub-unit, or the unit itself
    void Face(Vector3 point) const;       // turns without an animation
    SceneObject& GetDamagePoint() const;  // the point where hits are shown
    void ShowFresnelMat(Color color, float alpha);  // a shine round its outline
    void RemoveFresnelMat();

    // ---- For the battle's own steps

    // Lets the unit act in the next frame. By then it knows the enemies that have come into its range.
    void OvrenFixedUpdate();
    void OnFrame() override;
    virtual void FirstDamage(BaseUnitController& /*enemy*/) {}  // called at the first hit on the unhurt unit
    virtual void StopMove() {}
    virtual void EnterRange(BaseUnitController& /*enemy*/) {}  // `enemy` has come into sight
    virtual void ExitRange(BaseUnitController& /*enemy*/) {}
    virtual void EnterAttackRange(BaseUnitController& /*enemy*/) {}  // `enemy` has come into the range of its weapon
    virtual void ExitAttackRange(BaseUnitController& /*enemy*/) {}

    // ---- Parts of the unit's template and model

    Handle<SceneObject> attackSphere, lookSphere;  // spheres of the attack range and of the sight
    Handle<HpController> hpController;
    Handle<Renderer> heroFlag;  // the mark on the ground below a hero
    std::vector<Handle<UnitModelConfig>> modelConfigs;
    Handle<BaseSubUnit> subUnit;

protected:
    using AttackGroup = OrderedMap<std::string, Strikes>;  // keyed by the attack's name

    // Called when the unit is on the field.
    void InitUI();
    void InitHealthImg();
    void InitFightAnimator();
    void InitAnimator();
    void DestoryFightAnimator();
    void InitAttackConfigs();
    void InitActionEffect(const std::vector<int32_t>& effects);
    void InitAnimatorAttackSpeed(float speed);

    virtual void Step() = 0;
    virtual void ModifyAnimatorMoveSpeed(float rate);  // per cent faster than usual
    BehaviorStateName GetCurrentAnimatorStateName() const;
    CapsuleCollider& Body() const;
    void RefreshShieldAndHealth(float attackDamage);  // shields take the damage first
    void UpdateBuff();
    void StopHideHP();
    void HideHPController();
    void Die();  // also removes it from the other units' lists

    AttackGroup attackNameGroup, attackRageNameGroup;  // the second group is used while a buff makes the unit rage
    std::map<int, std::vector<Handle<RTS::Buff>>> buffDict;
    bool initFinish = false;      // the unit is ready to act
    bool pauseFixUpdate = false;  // the unit does nothing for the moment
    bool isOver_ = false;         // the battle is over, and nothing lets the unit act again
    bool moveComplete = true;     // the unit stands still

private:
    BOUND(BaseUnitController)

    float CalculateDamage(const Hit& hit) const;
    float GetCritDamage(float baseDam, const BaseUnitController& attacker) const;
    float GetShieldMeasure() const;
    void RefreshHealthBar();
    void PlayDamageEffect(const Hit& hit);

    void PlaceBuff(SceneObject& effect, const std::string& point) const;
    void RemoveBuff(int buffId);
    void ModifyAnimatorAttackSpeed(float rate);

    void ShowActionEffect(const Ovren::GDS::EffectConfig& effect);

    mutable Handle<CapsuleCollider> col;
    std::string myKey;
    int stepsAsked_ = 0, stepsDue_ = 0;  // number of steps requested in this frame, and in the previous one
    std::vector<Ref<UnitBehaviorStateController>> mFighterAnimators;  // the unit's own model comes first
    float startAttackSpeed_ = 1;                                      // attack speed without buffs
    std::vector<Ref<Ovren::GDS::EffectConfig>> actionEffect;
    Ref<Material> fresnelMat_;

    OrderedMap<int, float> tempBuffShield;  // remaining strength of each shield, the oldest first; key: buff
    int injuryReduction = 0, lifeStealRate = 0;
};

// The units and buildings whose bodies reach into the ball, the oldest first. The fallen have none.
std::vector<Handle<BaseUnitController>> FindUnitsAround(Vector3 center, float radius);
