#pragma once
#include "ui/windows/BaseUI.h"

// A pop-up that shows what the player gets, as far as the window manager has to do with it. Several can be open
// at once, and none of them is on the stack of windows.
class RewardPopup : public BaseUI {
public:
    Delegate<void()> CloseHandler;  // it has closed; to be called by the pop-up, and then the other one:
    Delegate<void(Handle<RewardPopup>)> DestroyHandler;

    virtual void CloseBlock(bool isShow) = 0;  // whether it keeps all touches off

private:
    BOUND(RewardPopup)
};
