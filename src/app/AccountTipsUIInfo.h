#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Text;
}

// The window that is shown before the player changes to another account at the publisher. It shows the account's server
// and the level of its main ship.
class AccountTipsUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRelogin();

private:
    BOUND(AccountTipsUIInfo)
    Routine GetGameServer();

    Handle<Text> shipLevText, serverText, tipsText;
};
