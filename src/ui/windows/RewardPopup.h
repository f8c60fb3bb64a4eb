#pragma once
#include "ui/windows/BaseUI.h"

// Base class of the pop-ups that show rewards. Several can be open at once, and UIManager keeps them outside its stack
// of windows.
class RewardPopup : public BaseUI {
public:
    Delegate<void()> CloseHandler;  // called when the pop-up closes, before DestroyHandler
    Delegate<void(Handle<RewardPopup>)> DestroyHandler;

    virtual void CloseBlock(bool isShow) = 0;  // sets whether the pop-up blocks all touches

private:
    BOUND(RewardPopup)
};
