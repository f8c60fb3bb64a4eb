#pragma once
#include <string>
#include <vector>

class BaseUnitController;
enum class AttackMode : int32_t;
namespace Ovren::GDS {
class UnitAttackConfig;
}
namespace engine {
class ParticleSystem;
}

// When an area effect hits, whom, and how hard. Templates give some of it, who casts it the rest.
struct AoeInfo {
    int actionType = 0;                     // only Aoe::kDamages does something
    int attackRate = 0, MainAttribute = 0;  // of a skill: per cent of which attribute of the caster
    int Value = 0;                          // more damage
    float Delay = 0, Interval = 0;          // seconds until it hits, and until it hits again
    int Count = 0;                          // how often
    float RangeRadius = 0, RangeAngle = 0;  // the angle to each side; 0: all around
    int shape = 0;                          // 4: only those hit whom the effect itself has collected
    int effectType = 1;                     // 6: it stays where it was placed
    float destoryTime = 0;                  // seconds that it is still seen after the last hit
    float saveSkillStatusTime = 0.3f;       // seconds after that hit in which the caster does nothing else

    BOUND_RECORD(AoeInfo)
};

// Hits everybody of the other side within an area, once or several times, and then goes. Skills and some weapons use
// it; other kinds of it show something of their own first.
class Aoe : public Component {
public:
    static constexpr int kDamages = 1, kCollected = 4, kStays = 6;

    AoeInfo Info;
    bool isSkill = true;                    // otherwise it is a weapon's
    bool isDestory = true;                  // otherwise it goes back to the pool
    Handle<BaseUnitController> controller;  // who has cast it
    Vector3 targetPosition{0};
    Handle<BaseUnitController> targetUnit;               // a weapon's target
    Ref<Ovren::GDS::UnitAttackConfig> unitAttackConfig;  // a weapon's strike
    std::string actionName = "na";                       // what those do who are hit, such as "Fall"
    float actionDistance = 0;                            // and how far it throws them
    std::string musicName, endSoundName;                 // when it begins, and when it hits
    float musicDelay = 0;                                // of a skill

    void Init();

protected:
    using Units = std::vector<Handle<BaseUnitController>>;

    // Shows it. Sooner or later, AoeEffectFinishHandler follows.
    virtual void PlayEffect();
    void AoeEffectFinishHandler();                      // it hits those in its area
    void AoeEffectFinishHandler(const Units& targets);  // it hits these
    virtual void Finish();
    void MoveToWeapon();  // of a weapon that has just fired it

    std::vector<Handle<ParticleSystem>> psArray;  // begin anew with each hit

private:
    BOUND(Aoe)
    void TakeEffect();
    Units FindTargets() const;
    bool IsEnemy(const BaseUnitController& unit) const;
    void CalDamage(BaseUnitController& unit);
    void NotifyStatus();

    int mEffectedCount = 0;
};
