#pragma once
#include "alliance/territory/windows/TerritoryScreens.h"
#include "ui/windows/BaseUI.h"

// The window that asks how a beacon is to be paid, before the player chooses its place.
class AllianceTerritoryBeaconPlaceUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the beacon's row of LeagueBuilding]
    // Lets the player choose the beacon's place. `type` is the payment: 1 means the item or diamonds, 2 the alliance's
    // funds.
    void BuildNow(int type);

private:
    BOUND(AllianceTerritoryBeaconPlaceUi)
    void PayHimself();
    void PayFromFunds();
    void Place(Msg::CostType cost, int amount);

    Handle<Text> content, CostItemText, CostMoneyText;
    Handle<Image> CostItemImage, CostMoneyImage;
    TerritoryScreens::Building building;
    int shownPrice_ = 0;  // price that the window shows, in diamonds; 0 if the player has the item
};
