#pragma once
#include "battle/BaseUnitController.h"

// A base, or a tower that shoots at whom it reaches.
class BattleBuildingController : public BaseUnitController {
public:
    bool isWeapon = false;       // it shoots
    bool aoeBlastRange = false;  // an area weapon hits around its target, not around the tower

    void Damage(const Hit& hit) override;
    void OvrenFixedUpdate() override;
    void EnterAttackRange(BaseUnitController& enemy) override;
    void ExitAttackRange(BaseUnitController& enemy) override;

private:
    BOUND(BattleBuildingController)
};
