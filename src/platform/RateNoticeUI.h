#pragma once
#include "ui/windows/BaseUI.h"

// The window that asks the player to rate the game. The player can do so in the store, or write to the support.
class RateNoticeUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickGotoStore();
    void OnClickAi();

private:
    BOUND(RateNoticeUI)
};
