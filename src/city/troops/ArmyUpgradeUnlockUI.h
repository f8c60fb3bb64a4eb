#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class TroopTraits;
class TroopPortrait;

// The window that presents a newly unlocked kind of soldiers.
class ArmyUpgradeUnlockUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [type of the barracks, its new level]
    void DestoryCur() { CloseUI(); }
    void OnClosedByPlayer() override;  // shows the next waiting announcement, if any
    void OnDestroy() override;

private:
    BOUND(ArmyUpgradeUnlockUI)
    Handle<Text> unitName, desc;
    Handle<TroopPortrait> icon;
    Handle<TroopTraits> traits;
    StagedModel staged_;
};
