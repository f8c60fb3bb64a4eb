#pragma once
#include "ui/windows/BaseUI.h"

// The window that explains a move to another server, and asks the player to confirm it.
class ServerListConfirmUIInfo : public BaseUI {
public:
    Delegate<void()> confirm;

    void OnConfirm();

private:
    BOUND(ServerListConfirmUIInfo)
};
