#pragma once
#include "battle/field/units/BaseUnitController.h"

// A base, or a tower that shoots at enemies in its range.
class BattleBuildingController : public BaseUnitController {
public:
    bool isWeapon = false;       // whether the building shoots
    bool aoeBlastRange = false;  // if true, an area weapon hits around its target, otherwise around the tower

    void EndBattle();  // stops the building's attacks for good

    void Damage(const Hit& hit) override;
    void EnterAttackRange(BaseUnitController& enemy) override;
    void ExitAttackRange(BaseUnitController& enemy) override;
    void OnStart() override;

private:
    BOUND(BattleBuildingController)
    void Step() override;
    void AttackUnit();
    Handle<BaseUnitController> FindVictim() const;

    Tweener jolt_;  // the rocking after a part has broken off
};
