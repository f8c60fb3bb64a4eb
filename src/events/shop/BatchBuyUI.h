#pragma once
#include "gds/ItemNew.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;

// The window in which the player buys several pieces of an item for diamonds.
class BatchBuyUI : public BaseUI {
public:
    // `parameters`: [id of the item, price of a piece in diamonds, number chosen at first (default: the maximum),
    // number that the player may still buy today (default: no limit)]
    void InitUIData(const Values& parameters) override;
    void BuyShopItem();

private:
    BOUND(BatchBuyUI)
    int64_t Total() const;
    void RefreshShopCount();
    void SendBuyItemData(int count);

    Handle<Image> Icon, Quality;
    Handle<Text> Name, Num, Tips, Desc, Money;
    Handle<SceneObject> TipsBg;
    Handle<AmountChooser> amount;
    Ref<Ovren::GDS::ItemNew> itemNew;
    int money = 0;  // price of one piece, in diamonds
};
