#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the bonuses of an army. EffectModel::ShowTroopStatisti opens it.
class TroopStatisticalUiInfo : public BaseUI {
public:
    void InitUIData(const Values& rows) override;  // `rows`: [a StatisticeEffect for each line]

private:
    BOUND(TroopStatisticalUiInfo)
    Handle<LoopScrollRect> loopscroll;
    Handle<SceneObject> tipsGo;  // notice that the army has no bonuses
};
