#pragma once
#include "ui/windows/BaseUI.h"

// The window for changing to another account at the publisher. It shows the game server of the new account and the
// level of its main ship. Nothing in the game opens it yet.
class AccountTipsUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRelogin();

private:
    BOUND(AccountTipsUIInfo)
    Routine GetGameServer();

    Handle<Text> shipLevText, serverText, tipsText;
};
