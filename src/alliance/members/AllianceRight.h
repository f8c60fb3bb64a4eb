#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that shows the rights of each rank in an alliance.
class AllianceRight : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceRight)
    Handle<LoopScrollRect> Loop;
};
