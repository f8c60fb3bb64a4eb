#pragma once
#include "city/bag/ItemCell.h"
#include "core/Countdown.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;
class RedPointToggle;
struct HotShopItem;

enum class HotShopType : int32_t { ShopSpeed = 1, ShopWar = 2, ShopResource = 3, ShopOther = 4 };

// The shop's tab of items for diamonds, shelf by shelf.
class ShopHotUIInfo : public InfoUiBase {
public:
    void OnCreate() override;
    // `parameters`: [the tab, an item's id] opens the shelf with this item; [the tab, an item's id, a count] opens the
    // purchase of that many.
    void InitUIData(const Values& parameters) override;
    void OnToggle(bool IsOpen, int index);
    void GetHotToggle(int hotShopType);

private:
    BOUND(ShopHotUIInfo)
    void GetShopItemID(const Ref<Msg::ShopList>& goods);
    void ShowFirstShelf();
    void TakeGoods(const Msg::ShopList& goods);
    std::vector<Ref<HotShopItem>> OnShelf(int hotShopType) const;
    void OnWindowClosed(const Value& window);
    void FollowDay();
    void FollowOffers();
    void AskAgain();

    Handle<LoopScrollRect> loopScrollRectHot;
    std::vector<Handle<RedPointToggle>> points;
    int quickBuyItemId = 0, quickBuyItemCount = 0;
    std::vector<Ref<HotShopItem>> shopitem;
    int shelf_ = 0;       // the shelf that the page shows, a HotShopType
    int sought_ = 0;      // id of the item for which the shop was opened; 0: none
    Countdown midnight_;  // end of the server's day; after that, the limited goods are available in full again
};

// An item for sale. Some items are only sold for a time.
struct HotShopItem {
    Ref<Msg::ShopItem> offer;
    Countdown ends;
};

// A list cell that shows an item for sale. Its value is a Ref<HotShopItem>.
class HotShopCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenBuyWindows();

private:
    BOUND(HotShopCell)
    void CountDown();

    Handle<Text> Prica, Restrict;
    Ref<Msg::ShopItem> shopItem;
    Countdown ends_;
};
