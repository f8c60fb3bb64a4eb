#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the menu of all settings.
class PlayerManageUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(PlayerManageUI)
    Handle<LoopScrollRect> loopScrollRect;
};
