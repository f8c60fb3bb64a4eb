#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The bonuses of an army, a line for each; EffectModel::ShowTroopStatisti opens it.
class TroopStatisticalUiInfo : public BaseUI {
public:
    void InitUIData(const Values& rows) override;  // a StatisticeEffect for each line

private:
    BOUND(TroopStatisticalUiInfo)
    Handle<LoopScrollRect> loopscroll;
    Handle<SceneObject> tipsGo;  // there are none
};
