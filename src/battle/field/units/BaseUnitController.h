#pragma once
#include "battle/field/looks/FigureLook.h"
#include "battle/field/looks/UnitBehaviorStateController.h"

class BaseSubUnit;
class BaseWeapon;
class DamageEffect;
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

enum class MoveType : int32_t { Walk = 1, Moter = 2, Fly = 3 };
enum class TargetState : int32_t { Ally = 0, Neutral = 1, Enemy = 2, Self = 3, Undecided = 4 };

class BaseUnitController;

// A hit on a unit, with its damage, its attacker and its effects.
struct Hit {
    AttackMode mode = AttackMode::NormalAttack;
    float damage = 0;  // before it is reduced by the defence of the unit that is hit
    int attackType = 0;
    Handle<BaseUnitController> attacker;
    std::string effect, sound;  // effect and sound at the point of the hit; empty or "na" means none
};

// The base class of everything that fights: heroes, troops, towers and bases. A unit can be hurt, carry buffs, and
// strike with its weapon. The code that creates it sets its identity and its strength.
class BaseUnitController : public Component {
public:
    // Strikes of one attack; each deals a part of the damage.
    using Strikes = std::vector<Ref<Ovren::GDS::UnitAttackConfig>>;

    BaseUnitController();

    // ---- Identity of the unit

    int id = 0;       // id of a row in Army, HeroNew or Tower
    int saveKey = 0;  // the unit's number in this battle, from 1
    int group = 0;    // the unit's side: Attack_Group or Defender_Group of RTSManager
    int team = 0;     // id of the unit's table row, so all units of a kind are a team; for a base, its `group`
    bool isHero = false, isTitan = false;  // `isHero` is also true for the titan
    bool isBase = false;                   // whether the unit is a building: a base or a tower
    // False for most soldiers and husks of a stack. They are smaller than their leader, and without the insignia of
    // their rank and buffs, because a crowd of these would hide the fight.
    bool isLeader = true;
    bool isTargeted = false;  // whether a hero of the player strikes this husk
    Handle<OvrenRTSManager> RTSManager;
    const std::string& MyKey();  // returns "group_team_saveKey", with the values that these had at the first call
    TargetState DetermineRelations(int g) const { return g == group ? TargetState::Self : TargetState::Enemy; }

    // ---- Strength of the unit

    float health = 100, maxHealth = 100;
    float defenseModifyValue = 0;
    int armorType = 0, weaponType = 0;
    std::array<float, 4> attributes{};  // only for heroes: strength, agility, intelligence, tenacity
    // Returns the attribute with this number, which counts from 1, as in the tables. For any other number, returns 0.
    float GetAttribute(int mainAttribute) const;
    // Returns the share by which these attributes strengthen skills and healing: their weighted sum.
    static float GetSkillRatio(const std::array<float, 4>& attributes);
    // How the unit moves, and which targets it can reach (see OvrenUtils::IsAttackTargetType).
    int moveType = 1, attackTargeType = 0;
    float turnSpeed = 0;     // degrees a second
    Ref<BaseWeapon> weapon;  // a base has none, but a tower has one
    Ref<PassiveSkillManager> passiveSkillManager;

    bool IsLive() const { return health > 0; }
    float GetHealthRatio() const { return health / maxHealth; }
    // Returns where the player sees the unit: in a crowd, its figure stands beside its position.
    Vector3 FigurePosition() const { return (figure ? *figure : Owner()).Position(); }
    float GetModelRadius() const;
    float GetModelHeight() const;

    // ---- Current state and target

    Handle<BaseUnitController> targetController;  // the enemy that the unit fights
    Ref<UnitAction> unitAction;                   // lists the enemies in sight and chooses among them
    bool isInvisible = false;  // whether a buff hides the unit, so that enemies don't choose it as their target
    bool SkillStatus = false;  // whether the unit is casting a skill
    bool IsStop() const { return moveComplete; }
    // Sent after each hit, with the remaining share of the unit's health; so far, nothing receives it.
    Signal<float> HpRefresh;
    Signal<BaseUnitController&> OnDie;

    void SetBrightness(float brightness);  // makes the living unit darker than usual; 1 is the usual look

    // ---- Damage and buffs (BaseUnitControllerDamage.cpp, BaseUnitControllerBuffs.cpp)

    // Value of `actionType` in TakeAction that deals damage; other values have no effect.
    static constexpr int kDamages = 1;
    void TakeAction(int actionType, const Hit& hit);
    virtual void Damage(const Hit& hit);
    // Heals the unit by at least `damage` if it has a buff that steals life. Call this when the unit has dealt this
    // damage.
    void AttackUnit(float damage);
    float GetDamageVal(float attackDamage) const;  // returns the damage that remains after the unit's defence

    void AddBuff(int buffId, const Handle<BaseUnitController>& from = nullptr);
    // Heals the unit if the buff `buffId` heals. Called when the buff takes effect; `from` is the unit that has cast
    // it.
    void CheckAddBlood(int buffId, const Handle<BaseUnitController>& from = nullptr);
    bool HasBuff(int buffId) const { return buffDict.contains(buffId); }

    void PauseBattle();  // stops the unit until ResumeBattle
    void ResumeBattle();
    // Plays the animation with this name. "Fall" also throws the unit back from the point `from`, and "Conk" stuns it.
    void TakeAnimator(std::string_view animationName, Vector3 from = Vector3(0), float distance = 0);

    // ---- Animations and attacks

    void PlayFighterAnimator(BehaviorStateName state);
    void PlaySkillAnimator();  // plays the animation for casting a skill, during which the unit stands still
    float GetAttackSpeed() const;
    const Strikes* GetAttackConfigForAttackName(std::string_view attackName) const;
    // Returns the point of the unit's models with this name, or nothing.
    Handle<SceneObject> GetAttackPointGoForName(std::string_view name) const;
    std::vector<Handle<SceneObject>> GetAllAttackPoint() const;  // returns the attack points of the unit's main model
    SceneObject& GetFacing() const;       // the part that turns to the target: the sub-unit, or the unit itself
    void Face(Vector3 point) const;       // turns the unit to this point without an animation
    SceneObject& GetDamagePoint() const;  // returns a random point where hits are shown, or the unit itself
    void ShowFresnelMat(Color color, float alpha);  // shows a glow around the unit's outline
    void RemoveFresnelMat();

    // ---- For the steps of the battle

    // Lets the unit act in the next frame. By then it knows the enemies that have come into its range.
    void OvrenFixedUpdate();
    void OnFrame() override;
    virtual void FirstDamage(BaseUnitController& /*enemy*/) {}  // called when `enemy` hits this unit at full health
    virtual void StopMove() {}
    virtual void EnterRange(BaseUnitController& /*enemy*/) {}  // called when `enemy` comes into sight
    virtual void ExitRange(BaseUnitController& /*enemy*/) {}
    // Called when `enemy` comes into the range of this unit's weapon.
    virtual void EnterAttackRange(BaseUnitController& /*enemy*/) {}
    virtual void ExitAttackRange(BaseUnitController& /*enemy*/) {}

    // ---- Parts of the unit's template and model

    // Invisible triggers that notice enemies in the weapon's range and in sight.
    Handle<SceneObject> attackSphere, lookSphere;
    // Holds all that the player sees of the unit: model, mark and health bar. In a crowd it stands beside the unit's
    // own position. Buildings have none.
    Handle<SceneObject> figure;
    Handle<HpController> hpController;
    Handle<Renderer> heroFlag;  // the mark on the ground below the unit, in the colour of its side
    std::vector<Handle<UnitModelConfig>> modelConfigs;
    Handle<BaseSubUnit> subUnit;

protected:
    using AttackGroup = OrderedMap<std::string, Strikes>;  // the strikes of each attack; key: name of the attack

    // Replaces the placeholder for the health bar with a real bar. Called when the unit is on the field.
    void InitUI();
    void InitHealthImg();
    void InitFightAnimator();
    void InitAnimator();
    void DestoryFightAnimator();
    void InitAttackConfigs();
    void InitActionEffect(const std::vector<int32_t>& effects);
    void InitAnimatorAttackSpeed(float speed);

    virtual void Step() = 0;
    virtual void ModifyAnimatorMoveSpeed(float rate);  // lets the unit walk `rate` per cent faster than usual
    BehaviorStateName GetCurrentAnimatorStateName() const;
    CapsuleCollider& Body() const;
    // Subtracts the damage from the shields, and the rest from the health.
    void RefreshShieldAndHealth(float attackDamage);
    void UpdateBuff();
    void StopHideHP();
    void HideHPController();
    void Die();  // kills the unit, and reports that to the enemies that see it
    void EndFlash() { shade_.Set(Owner(), brightness_); }
    void CancelFlash() { CancelCall(&BaseUnitController::EndFlash); }

    // The unit's usual attacks with their strikes, and the attacks that replace them while a buff makes the unit rage.
    AttackGroup attackNameGroup, attackRageNameGroup;
    std::map<int, std::vector<Handle<RTS::Buff>>> buffDict;
    bool initFinish = false;      // whether the unit has entered and can act
    bool pauseFixUpdate = false;  // whether the unit is paused, for example by a stun
    bool isOver_ = false;         // whether the unit has been stopped for good at the end of the battle
    bool moveComplete = true;     // whether the unit stands still
    Shade shade_;

private:
    BOUND(BaseUnitController)

    float CalculateDamage(const Hit& hit) const;
    float GetCritDamage(float baseDam, const BaseUnitController& attacker) const;
    float GetShieldMeasure() const;
    void RefreshHealthBar();
    std::string SoundOf(const Hit& hit) const;
    void PlayDamageEffect(const Hit& hit);
    void ShowHit(const Hit& hit, float damage);
    void ShowDealt(float damage, bool isSkill, Vector3 place);
    float brightness_ = 1;  // of the living unit between two flashes

    void PlaceBuff(SceneObject& effect, const std::string& point) const;
    void RemoveBuff(int buffId);
    void ModifyAnimatorAttackSpeed(float rate);

    void ShowActionEffect(const Ovren::GDS::EffectConfig& effect);

    mutable Handle<CapsuleCollider> col;
    std::string myKey;
    // Battle steps requested in this frame; steps requested in the previous frame, which the unit makes now.
    int stepsAsked_ = 0, stepsDue_ = 0;
    // Controllers of the animations, one for each of the unit's models. The main model comes first.
    std::vector<Ref<UnitBehaviorStateController>> mFighterAnimators;
    float startAttackSpeed_ = 1;  // attack speed without buffs
    std::vector<Ref<Ovren::GDS::EffectConfig>> actionEffect;
    Ref<Material> fresnelMat_;
    Tweener recoil_;
    double lastFlash_ = 0;  // when a hit last let the unit flash, in game time
    // The last number that showed what this hero has dealt: its sum, when it appeared, and its kind.
    Handle<DamageEffect> shownDealt_;
    float dealt_ = 0;
    double dealtTime_ = 0;
    bool dealtBySkill_ = false;

    OrderedMap<int, float> tempBuffShield;  // remaining strength of each shield, the oldest first; key: buff
    int injuryReduction = 0, lifeStealRate = 0;
};

// Returns the units and buildings whose bodies touch this sphere, the oldest first. Fallen ones have no body.
std::vector<Handle<BaseUnitController>> FindUnitsAround(Vector3 center, float radius);
