#pragma once
#include "city/screen/Purchase.h"
#include "city/screen/QuickUseWindow.h"

// The window with the ways to a missing resource: items, diamonds, deposits on the map, and an exchange.
class QuickUseResourceItem : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [resource, amount that is needed in all]
    void ClickOneKey();
    void BuyResource();
    void GoGathering();  // leads to a deposit of the resource on the map
    void GoTrading();    // opens the exchange that offers the resource

private:
    BOUND(QuickUseResourceItem)
    void Refresh() override;
    void FollowResource();
    void ShowComplete();
    int64_t Missing() const;

    Handle<Image> resourceIcon;
    Handle<Text> countTxt, tipsTxt, moneyTxt;
    Handle<Button> speedBtn, tradeBtn;

    int resourceType = 0;
    int64_t needResourceNum = 0;
    int quickUseId = 0;
    int exchange = 0;  // activity in which the player can trade other things for the resource; 0 means none
    int64_t shownMissing_ = 0;
    int shownPrice_ = 0;  // price that counts as read, in diamonds
    ReadPrice readPrice_;
    BagModel::Items oneKeyList;
};
