#pragma once
#include "ui/windows/BaseUI.h"

// The window that appears when all marches are in use. It offers to call one of them back, and shows what would allow
// one more march. It closes as soon as a march is home.
class QueueNotEnoughConfirm : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void CallMarch();  // recalls the march that the window shows; if it is already on its way home, speeds it up
    void UpgradeTech();
    void UpgradeVip();

private:
    BOUND(QueueNotEnoughConfirm)
    void Refresh();

    Handle<SceneObject> MarchObj, TechObj, VipObl;
    Handle<Text> marchText, marchButton;
    // Id of the technology that would allow one more march, and VIP level that would. Each is 0 if there is none.
    int canUpTechId = 0, canUpVipId = 0;
    int marchesOut_ = 0;  // number of the player's marches when the window opened
};
