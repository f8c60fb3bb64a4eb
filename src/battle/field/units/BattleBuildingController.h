#pragma once
#include "battle/field/units/BaseUnitController.h"

// A base, or a tower that shoots at whom it reaches.
class BattleBuildingController : public BaseUnitController {
public:
    bool isWeapon = false;       // it shoots
    bool aoeBlastRange = false;  // an area weapon hits around its target, not around the tower

    void EndBattle();  // it shoots no more

    void Damage(const Hit& hit) override;
    void EnterAttackRange(BaseUnitController& enemy) override;
    void ExitAttackRange(BaseUnitController& enemy) override;
    void OnStart() override;

private:
    BOUND(BattleBuildingController)
    void Step() override;
    void AttackUnit();
    Handle<BaseUnitController> FindVictim() const;
};
