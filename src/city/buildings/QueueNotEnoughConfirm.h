#pragma once
#include "ui/windows/BaseUI.h"

// The window that appears when all marches are in use. It shows what would allow one more march.
class QueueNotEnoughConfirm : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void UpgradeTech();
    void UpgradeVip();

private:
    BOUND(QueueNotEnoughConfirm)
    Handle<SceneObject> TechObj, VipObl;
    // The technology and the VIP level that would allow one more march; 0 if there is none.
    int canUpTechId = 0, canUpVipId = 0;
};
