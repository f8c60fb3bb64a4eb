#pragma once
#include "city/screen/QuickUseWindow.h"

// The window in which the player raises the VIP level with items. The bar fills up once for each level that is reached.
class QuickUseVipItem : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(QuickUseVipItem)
    void Refresh() override;
    void ShowEffect();
    void FinishStep();
    void ShowProgress();

    Handle<Text> levelTxt, progressTxt;
    int curLevel = 0;         // the level that the bar shows
    bool isInEffect = false;  // whether the bar is moving to the player's new points
};
