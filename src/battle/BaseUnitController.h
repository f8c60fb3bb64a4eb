#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "battle/UnitBehaviorStateController.h"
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
    int moveType = 1, attackTargeType = 0;  // how it moves, and what it can reach (OvrenUtils::IsAttackTargetType)
    Ref<BaseWeapon> weapon;                 // bases have none
    Ref<PassiveSkillManager> passiveSkillManager;

    bool IsLive() const { return health > 0; }
    float GetHealthRatio() const;
    float GetModelRadius() const;
    float GetModelHeight() const;

    // ---- What it is about

    Handle<BaseUnitController> targetController;  // whom it fights
    Ref<UnitAction> unitAction;                   // whom it sees
    bool isInvisible = false;                     // nobody can choose it as his target
    bool SkillStatus = false;                     // it casts
    Signal<BaseUnitController&> OnDie;

    // ---- What is done to it

    virtual void Damage(const Hit& hit);
    void AttackUnit(float damage);                 // it has dealt so much, and may live on it
    float GetDamageVal(float attackDamage) const;  // what its defence leaves of it

    void AddBuff(int buffId);
    bool HasBuff(int buffId) const { return buffDict.contains(buffId); }

    void PauseBattle();  // it stands still until ResumeBattle
    void ResumeBattle();
    // Plays a state by its name. "Fall" throws it back from the place, "Conk" stuns it.
    void TakeAnimator(std::string_view animationName, Vector3 from = Vector3(0), float distance = 0);

    // ---- How it looks

    void PlayFighterAnimator(BehaviorStateName state);
    void PlaySkillAnimator();                                                  // and stands still meanwhile
    Handle<SceneObject> GetAttackPointGoForName(std::string_view name) const;  // a part of its model, or nothing
    Handle<SceneObject> GetDamagePoint() const;                                // where a hit is seen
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
    BOUND(BaseUnitController)

    std::map<int, std::vector<Handle<RTS::Buff>>> buffDict;
    OrderedMap<int, float> tempBuffShield;  // what is left of each, the oldest first
    int injuryReduction = 0, lifeStealRate = 0;
    bool pauseFixUpdate = false;
    bool moveComplete = true;
};
