#pragma once
#include "ui/windows/BaseUI.h"

// Asks the player how he likes the game. He can say so in the store, or tell us what is wrong.
class RateNoticeUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickGotoStore();
    void OnClickAi();

private:
    BOUND(RateNoticeUI)
};
