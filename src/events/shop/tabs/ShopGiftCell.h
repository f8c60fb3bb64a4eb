#pragma once
#include "city/bag/ItemCell.h"
#include "core/Countdown.h"
#include "events/shop/ShopModel.h"
#include "gds/RechargeGift.h"

class LoopScrollRect;

// An offer in the tabs of gift packs and of the day's offers.
struct GetGiftData {
    // Row of the table RechargeGift under which the store sells the offer. An offer of the operator isn't in the table,
    // but names such a row.
    Ref<Ovren::GDS::RechargeGift> clientGift;
    Countdown ends;  // end of the offer, if it has one
    int order = 0, serverId = 0;
    int buyCount = 0;                       // how many times the player can still buy the offer
    Ref<Msg::RechargeGiftInfo> serverGift;  // the server's record; only for offers of the operator
    ShopType showType = ShopType::None;
};

// A line in the list of an offer's contents.
struct GiftShopNumber {
    int id = 0, num = 0, index = 0;
};

// A list cell that shows an offer with its contents and its price. Its value is a Ref<GetGiftData>.
class ShopGiftCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void BuyGift();
    void LimitTime();

private:
    BOUND(ShopGiftCell)
    void ShowRow(const Ovren::GDS::RechargeGift& row);
    void ShowOperators(const Msg::RechargeGiftInfo& offer);
    void ShowContents(const std::vector<Ref<GiftShopNumber>>& contents);
    void ShowPicture(const std::string& picture);
    void ShowTimeLeft();
    void ShowBonus(int discount, int diamonds, int extra, int mark);

    Handle<Text> Name, Discount, AddBonus, AwardDesc, Price, Limit, limitCountText;
    Handle<Text> singly;  // price in diamonds of all contents, bought one by one
    Handle<Image> MaxIcon;
    Handle<SceneObject> DiscountGo, bonusGo, singlyGo, recommend, hot, newGo;
    Handle<LoopScrollRect> loopScrollRectGiftInfo;
    Ref<GetGiftData> gift_;
};

// A list cell that shows an item of an offer. Its value is a Ref<GiftShopNumber>.
class ShopGiftContentCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickShowTips();

private:
    BOUND(ShopGiftContentCell)
};
