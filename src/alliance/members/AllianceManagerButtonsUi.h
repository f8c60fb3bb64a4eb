#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// The window with a button for each right that the player has in the alliance.
class AllianceManagerButtonsUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [AllianceModel::Rights of the player]
    // Uses the right whose button was tapped; with most rights, that also closes the window.
    void Refresh(Handle<BaseItemData> cell);

private:
    BOUND(AllianceManagerButtonsUi)
    Handle<LoopScrollRect> Scroll;
};
