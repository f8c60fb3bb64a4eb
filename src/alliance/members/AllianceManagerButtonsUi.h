#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// The window with a button for each right that the player has in the alliance.
class AllianceManagerButtonsUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [AllianceModel::Rights]
    void Refresh(Handle<BaseItemData> cell);  // uses the right whose button was tapped, and closes the window

private:
    BOUND(AllianceManagerButtonsUi)
    Handle<LoopScrollRect> Scroll;
};
