#pragma once
#include "ui/windows/BaseUI.h"

// The window that explains a move to another server, before the player confirms it for the last time.
class ServerListConfirmUIInfo : public BaseUI {
public:
    Delegate<void()> confirm;

    void InitUIData(const Values&) override {}
    void OnConfirm();

private:
    BOUND(ServerListConfirmUIInfo)
};
