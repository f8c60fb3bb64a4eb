#pragma once

class BaseUnitController;
namespace Ovren::GDS {
class UnitAttackConfig;
}

// The visible effect of one strike: a flash, a shot, or a glow before it. Subclasses decide when it hits. Effects come
// from the pool and return there by themselves.
class BaseWeaponEffect : public Component {
public:
    struct Strike {
        Handle<BaseUnitController> SelfUnit, TargetUnit;
        Ref<Ovren::GDS::UnitAttackConfig> AttackConfig;
        float DamageValue = 0;
        int AttackType = 0;
    };
    void Init(Strike strike, float delay);
    // Shows the effect after `delay` seconds, and plays the weapon's sound after `soundDelay` seconds.
    void InitPrepareMusic(Strike strike, float delay, float soundDelay);

protected:
    virtual void HandleShow() { RecycleEffect(); }

    void NotifyCalDamage();  // deals the damage
    void RecycleEffect();
    void PlayAttackMusic() const;
    SceneObject& AttackPoint() const;  // the point where the effect begins

    Strike strike_;
    float showEffectTime = 1;  // seconds for which the effect stays visible

private:
    BOUND(BaseWeaponEffect)
    bool AreBothLive() const;
    void StartShowEffect();
    void PlayPrepareMusic();
};
