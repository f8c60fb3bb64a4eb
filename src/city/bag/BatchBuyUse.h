#pragma once
#include "gds/ItemNew.h"
#include "gds/Shop.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
struct ItemCellEntity;

// The window in which the player uses several pieces of an item at once, or buys and uses them.
class BatchBuyUse : public BaseUI {
public:
    // `parameters`: [Ref<ItemCellEntity> of the offered item, whether the player has the item]
    void InitUIData(const Values& parameters) override;
    void BatchUseItem();
    void BuyAndUse();

private:
    BOUND(BatchBuyUse)
    void FollowNeed();
    void ShowRange();
    int64_t FindMaxCount() const;
    int64_t CountNeeded() const;  // number of pieces needed; 0 if nothing is missing or the need is unknown
    int64_t CalVipItemMaxCount(int64_t most) const;
    int Price() const;  // price of the chosen count, in diamonds
    void SendUseOrBuy() { SendUseItemData(/*isBuy=*/true); }
    void ShowItemDesc();
    void SendUseItemData(bool isBuy);

    Handle<Text> title, itemName, itemDesc, count, tips, moneyTxt;
    Handle<Image> itemIcon, Quality;
    Handle<AmountChooser> amount;
    Handle<SceneObject> tipsBg, canUse, canBuy;

    Ref<ItemCellEntity> entity;
    Ref<Ovren::GDS::ItemNew> itemNew;
    bool isEnough = true;        // true: uses items from the bag; false: buys the items first
    int64_t needed_ = 0;         // number of pieces that were needed when the window was last updated
    Ref<Ovren::GDS::Shop> shop;  // the item's row in the shop; nothing if it isn't for sale
};
