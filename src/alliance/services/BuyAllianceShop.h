#pragma once
#include "alliance/services/AllianceShopCell.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;

// How many a member buys of something, or an officer orders for the shop.
class BuyAllianceShop : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [AllianceShop]
    void BuyAllianceShopItem();

private:
    BOUND(BuyAllianceShop)
    void ShowItemDesc();

    Handle<Text> title;
    Handle<Image> Quality, Icon;
    Handle<Text> Name, HaveCount, Desc;
    Handle<AmountChooser> amount;
    Handle<Image> MoneyIcon;
    Handle<Text> Money, confirmText;
    AllianceShop line_;
};
