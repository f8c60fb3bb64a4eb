#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Which rank may do what in an alliance.
class AllianceRight : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceRight)
    Handle<LoopScrollRect> Loop;
};
