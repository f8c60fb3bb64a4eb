#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Text;
}

// Shows the server and the ship's level of the account that the player has signed in to at the publisher, before the
// player changes to it.
class AccountTipsUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRelogin();

private:
    BOUND(AccountTipsUIInfo)
    Routine GetGameServer();

    Handle<Text> shipLevText, serverText, tipsText;
};
