#pragma once
#include "ui/windows/BaseUI.h"

// Tells what a move to another server means, before the player is asked for the last time.
class ServerListConfirmUIInfo : public BaseUI {
public:
    Delegate<void()> confirm;

    void InitUIData(const Values&) override {}
    void OnConfirm();

private:
    BOUND(ServerListConfirmUIInfo)
};
