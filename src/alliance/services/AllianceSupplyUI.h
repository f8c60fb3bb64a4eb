#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the player's supplies, and with supplies of other members that the player can help to open.
class AllianceSupplyUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ChangeToggle();      // shows the list of the selected tab
    void ChangeHelpToggle();  // switches to the tab with the supplies of other members
    // Replaces the player's supplies by new ones; if that costs diamonds, the player pays first.
    void ClickRefreshSupply();

private:
    BOUND(AllianceSupplyUI)
    enum class ToggleType { None, Help, Supply };
    void RefreshAll();
    void RefreshList();
    void RefreshTime();
    static int RefreshPrice();  // price of replacing the player's supplies, in diamonds; 0 if it is free
    static void SendRefreshSupply();

    Handle<Toggle> toggleSupply, toggleHelp;
    Handle<SceneObject> panelSupply, panelHelp;
    Handle<LoopScrollRect> scrollSupply, scrollHelp;
    Handle<SceneObject> btnFree, btnMoney;
    Handle<Text> textMoney, myDesc, helpDesc;
    Handle<SceneObject> redpointSupply, redpointOther, nothingSupply, nothingHelp;
    ToggleType CurrentToggleType = ToggleType::None;
    int shownPrice_ = 0;
};
