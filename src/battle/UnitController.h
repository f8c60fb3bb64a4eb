#pragma once
#include "battle/BaseUnitController.h"

namespace Ovren::GDS {
class FightSkill;
}

// A hero, the titan, a boss or one unit of troops. It marches towards the other side, fights whom it meets, and casts
// its skill when the player says so; a boss does it by himself.
class UnitController : public BaseUnitController {
public:
    int reliveCount = 0;                     // how often it has come back to life
    bool isBoss = false;                     // it guards the place of the enemy's base, and waits there
    Ref<Ovren::GDS::FightSkill> fightSkill;  // heroes and bosses, once they have entered

    void SetTarget(const Handle<BaseUnitController>& enemy);
    void FighterDie();      // whatever its health is
    void ShowHoloEffect();  // it appears as light at first
    void EndBattle();       // it stands still for good

    void Damage(const Hit& hit) override;
    void OvrenFixedUpdate() override;
    void FirstDamage(BaseUnitController& enemy) override;
    void StopMove() override;

private:
    BOUND(UnitController)
};
