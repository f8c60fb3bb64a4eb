#pragma once
#include "battle/field/BaseUnitController.h"
#include "engine/motion/Tweener.h"

// A base, or a tower that shoots at whom it reaches.
class BattleBuildingController : public BaseUnitController {
public:
    bool isWeapon = false;       // it shoots
    bool aoeBlastRange = false;  // an area weapon hits around its target, not around the tower

    void Damage(const Hit& hit) override;
    void OvrenFixedUpdate() override;
    void EnterAttackRange(BaseUnitController& enemy) override;
    void ExitAttackRange(BaseUnitController& enemy) override;
    void OnStart() override;

private:
    BOUND(BattleBuildingController)
    void AttackUnit();
    void Fire();

    Tweener turn_;  // towards its victim
};
