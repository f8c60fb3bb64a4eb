#pragma once
#include "ui/windows/BaseUI.h"

// The base of the pop-ups that show rewards, with the functions that the window manager needs. Several can be open at
// once, and none of them is on the stack of windows.
class RewardPopup : public BaseUI {
public:
    Delegate<void()> CloseHandler;  // called when the pop-up closes, before DestroyHandler
    Delegate<void(Handle<RewardPopup>)> DestroyHandler;

    virtual void CloseBlock(bool isShow) = 0;  // sets whether the pop-up blocks all touches

private:
    BOUND(RewardPopup)
};
