#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "battle/field/UnitBehaviorStateController.h"
#include "engine/OrderedMap.h"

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

class BaseUnitController;

// What somebody brings to a unit that he hits.
struct Hit {
    AttackMode mode = AttackMode::NormalAttack;
    float damage = 0;  // before the unit's defence
    Handle<BaseUnitController> attacker;
    std::string effect, sound;  // seen and heard where it hits; empty or "na": none
};

// Whatever takes part in a fight: heroes, troops, towers and bases. It can be hurt, carry buffs, and strike with its
// weapon. Whoever builds it fills in who it is and how strong.
class BaseUnitController : public Component {
public:
    using Strikes = std::vector<Ref<Ovren::GDS::UnitAttackConfig>>;  // of one attack: each brings a part of the damage

    BaseUnitController();

    // ---- Who it is

    int id = 0;                            // in Army, HeroNew or Tower
    int saveKey = 0;                       // its number in this battle, from 1
    int group = 0;                         // its side: OvrenRTSManager::Attack_Group or Defender_Group
    bool isHero = false, isTitan = false;  // the titan is both
    bool isBase = false;                   // a building whose fall may decide the battle
    Handle<OvrenRTSManager> RTSManager;

    // ---- How strong it is

    float health = 100, maxHealth = 100;
    float defenseModifyValue = 0;
    std::array<float, 4> attributes{};            // of a hero: strength, agility, intelligence, tenacity
    float GetAttribute(int mainAttribute) const;  // as tables name them, from 1; 0 for any other number
    // What skills and healing gain by all attributes together, as a share.
    static float GetSkillRatio(const std::array<float, 4>& attributes);
    int moveType = 1, attackTargeType = 0;  // how it moves, and what it can reach (OvrenUtils::IsAttackTargetType)
    float turnSpeed = 0;                    // degrees a second
    Ref<BaseWeapon> weapon;                 // bases have none
    Ref<PassiveSkillManager> passiveSkillManager;

    bool IsLive() const { return health > 0; }
    float GetHealthRatio() const { return health / maxHealth; }
    float GetModelRadius() const;
    float GetModelHeight() const;

    // ---- What it is about

    Handle<BaseUnitController> targetController;  // whom it fights
    Ref<UnitAction> unitAction;                   // whom it sees
    bool isInvisible = false;                     // nobody can choose it as his target
    bool SkillStatus = false;                     // it casts
    bool IsStop() const { return moveComplete; }
    Signal<BaseUnitController&> OnDie;

    // ---- What is done to it (BaseUnitControllerDamage.cpp, BaseUnitControllerBuffs.cpp)

    virtual void Damage(const Hit& hit);
    void AttackUnit(float damage);                 // it has dealt so much, and may live on it
    float GetDamageVal(float attackDamage) const;  // what its defence leaves of it

    void AddBuff(int buffId);
    bool HasBuff(int buffId) const { return buffDict.contains(buffId); }

    void PauseBattle();  // it stands still until ResumeBattle
    void ResumeBattle() { pauseFixUpdate = false; }
    // Plays a state by its name. "Fall" throws it back from the place, "Conk" stuns it.
    void TakeAnimator(std::string_view animationName, Vector3 from = Vector3(0), float distance = 0);

    // ---- How it looks and strikes

    void PlayFighterAnimator(BehaviorStateName state);
    void PlaySkillAnimator();  // and stands still meanwhile
    float GetAttackSpeed() const;
    const Strikes* GetAttackConfigForAttackName(std::string_view attackName) const;
    Handle<SceneObject> GetAttackPointGoForName(std::string_view name) const;  // a part of its model, or nothing
    SceneObject& GetDamagePoint() const;                                       // where a hit is seen
    void ShowFresnelMat(Color color, float alpha);                             // a shine round its outline
    void RemoveFresnelMat();

    // ---- For the battle's own steps

    virtual void OvrenFixedUpdate() {}                          // it may act
    virtual void FirstDamage(BaseUnitController& /*enemy*/) {}  // it was unhurt until now
    virtual void StopMove() {}
    virtual void EnterRange(BaseUnitController& /*enemy*/) {}  // it sees him
    virtual void ExitRange(BaseUnitController& /*enemy*/) {}
    virtual void EnterAttackRange(BaseUnitController& /*enemy*/) {}  // it could reach him
    virtual void ExitAttackRange(BaseUnitController& /*enemy*/) {}

    // ---- Parts of its template and its model

    Handle<SceneObject> attackSphere, lookSphere;  // what it can reach, and what it can see
    Handle<HpController> hpController;
    Handle<Renderer> heroFlag;  // the mark on the ground below a hero
    std::vector<Handle<UnitModelConfig>> modelConfigs;

protected:
    using AttackGroup = OrderedMap<std::string, Strikes>;  // by the names of the attacks

    // Once it is on the field.
    void InitFightAnimator();
    void InitAttackConfigs();
    void InitActionEffect(const std::vector<int32_t>& effects);
    void InitAnimatorAttackSpeed(float speed);

    // A material over its own look.
    void PutOn(const Ref<Material>& material);
    void TakeOff(const Ref<Material>& material);

    virtual void ModifyMoveSpeed(float percent);
    BehaviorStateName GetCurrentAnimatorStateName() const;
    CapsuleCollider& Body() const;
    void RefreshHealthBar();
    void Die();  // the others forget it

    AttackGroup attackNameGroup, attackRageNameGroup;  // the second one while a buff makes it rage
    std::map<int, std::vector<Handle<RTS::Buff>>> buffDict;
    bool initFinish = false;      // it can act
    bool pauseFixUpdate = false;  // it does nothing for the moment
    bool moveComplete = true;     // it stands

private:
    BOUND(BaseUnitController)

    float CalculateDamage(const Hit& hit) const;
    float GetCritDamage(float baseDam, const BaseUnitController& attacker) const;
    float AbsorbWithShields(float damage);
    void ShowHit(const Hit& hit);

    void PlaceBuff(SceneObject& effect, const std::string& point) const;
    void RemoveBuff(int buffId);
    void UpdateBuff();
    void CheckAddBlood(int buffId);

    void ShowActionEffect(const Ovren::GDS::EffectConfig& effect);

    mutable Handle<CapsuleCollider> col;
    Ref<UnitBehaviorStateController> mFighterAnimator;
    float startAttackSpeed_ = 1;  // without buffs
    std::vector<Ref<Ovren::GDS::EffectConfig>> actionEffect;
    Ref<Material> fresnelMat_;

    OrderedMap<int, float> tempBuffShield;  // what is left of each, the oldest first
    int injuryReduction = 0, lifeStealRate = 0;
};
