#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// Everything that the player may do for his alliance.
class AllianceManagerButtonsUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [AllianceModel::Rights]
    void Refresh(Handle<BaseItemData> cell);             // a button has been tapped

private:
    BOUND(AllianceManagerButtonsUi)
    Handle<LoopScrollRect> Scroll;
};
