#pragma once

class BaseUnitController;
namespace Ovren::GDS {
class UnitAttackConfig;
}

// What is seen of one strike: a flash, a shot, a glow before it. Its kind says when it hits. Weapons take effects from
// the pool, and they go back by themselves.
class BaseWeaponEffect : public Component {
public:
    struct Strike {
        Handle<BaseUnitController> SelfUnit, TargetUnit;
        Ref<Ovren::GDS::UnitAttackConfig> AttackConfig;
        float DamageValue = 0;
        int AttackType = 0;
    };
    void Init(Strike strike, float delay);
    void InitPrepareMusic(Strike strike, float delay, float soundDelay);  // with the sound of the weapon

protected:
    virtual void HandleShow() { RecycleEffect(); }

    void NotifyCalDamage();  // it hits
    void RecycleEffect();
    void PlayAttackMusic() const;
    SceneObject& AttackPoint() const;  // where it begins

    Strike strike_;
    float showEffectTime = 1;  // seconds

private:
    BOUND(BaseWeaponEffect)
    bool AreBothLive() const;
    void StartShowEffect();
    void PlayPrepareMusic();
};
