#pragma once
#include "ui/windows/BaseUI.h"

// All marches are on their way: what would allow the player one more.
class QueueNotEnoughConfirm : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void UpgradeTech();
    void UpgradeVip();

private:
    BOUND(QueueNotEnoughConfirm)
    Handle<SceneObject> TechObj, VipObl;
    int canUpTechId = 0, canUpVipId = 0;  // a technology and a VIP level; 0: none helps any more
};
