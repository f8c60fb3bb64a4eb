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
    // Id of the technology that would allow one more march, and VIP level that would. Each is 0 if there is none.
    int canUpTechId = 0, canUpVipId = 0;
};
