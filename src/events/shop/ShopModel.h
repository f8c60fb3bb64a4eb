#pragma once
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Ovren::GDS {
class RechargeGift;
class WeeklyCard;
}  // namespace Ovren::GDS

// The tabs of the shop's window. Requests to the server use other numbers for the lists of offers: see OfferList.
enum class ShopType : int32_t { None = 0, Pay = 1, Gift = 2, Hot = 3, Daily = 4 };

// The shop's offers for this player, and the player's cards and subscription. A claim changes nothing here; only the
// next push does.
class ShopModel : public BaseModel {
public:
    using Gift = Ref<Msg::RechargeGiftInfo>;
    using GiftRows = std::vector<Ref<Ovren::GDS::RechargeGift>>;
    using Action = Delegate<void()>;

    // ---- Offers for real money

    void InitShopDataInfo();
    // Returns the offers of the table RechargeGift whose GiftType is `shopType`.
    const GiftRows& GetGiftShopForPayShopType(int shopType) const { return shop.Of(shopType); }
    // Fetches one of the server's lists of offers, and calls `action` with it. `Type`: the number of the list, a value
    // of OfferList.
    void GetRecharGiftDataInfo(int Type, Delegate<void(const Msg::RechargeGiftListS2C&)> action);
    const OrderedMap<int32_t, Gift>& GetShopGiftDic() const { return shopGift; }
    const Gift& GetCityShowGiftInfo() const;  // returns the offer that the main screen shows; nothing after its end
    // Server time at which the offer on the main screen ends.
    int64_t GetExpireRechargeTime() const { return expireRechargeTime; }
    void CheckDailyRedable(const Msg::RechargeGiftListS2C& list);
    bool IsDailyGet = false;  // whether the server's list of the day's offers contains a free one

    // Store, return and remove an offer that the operator has made; no table contains these offers.
    void AddServerGift(const Gift& gift);
    Gift GetServerGift(int id) const;
    void RemoveServerGift(int id) { ServerGift.erase(id); }

    // ---- Items for diamonds

    static void GetShopListData(Delegate<void(const Ref<Msg::ShopList>&)> action);
    static std::vector<int> GetCommodityID();
    static std::string GetShopBuyDesc(int shopID, const Handle<Text>& text, int count);
    static void ShowInShop(int item);  // opens the shop where the item with this id is sold for diamonds
    static void QuickBuyHot(int id, int count);

    // ---- Cards and the subscription

    Ref<Msg::MonthCardGiftInfo> MonthCardInfo;  // the player's month card; nothing until the server has sent it
    bool HasMonthCard() const;
    int MonthCardOffer() const;  // returns the offer that sells the next month to the player
    static void GetMonthCardItems(Action cb);

    std::vector<Ref<Msg::WeekCardInfo>> WeekCards;  // the week cards; those with a waiting gift come first
    bool IsWeekCardsGet = false;                    // whether today's gift of any week card can be taken
    const std::vector<Ref<Ovren::GDS::WeeklyCard>>& GetWeekList();
    Ref<Msg::WeekCardInfo> GetWeekCardInfo(int id) const;
    void SortWeekCards();
    static void GetWeekGift(int id, Action cb);

    const Ref<Msg::SubscribeInfo>& SubInfo() const { return subscribe_; }
    // Returns the server time at which the subscription ends; 0 if the player never had one.
    int GetSubscribeExpire() const;
    bool IsSubscribed() const;

    // ---- Rewards for purchases, and the offer after a lost battle

    const Ref<Msg::RechargeInfo>& FirstRechargeInfo() const { return firstRecharge_; }
    const Ref<Msg::CumulativeRechargeInfo>& CumulativeInfo() const { return cumulative_; }
    const Ref<Msg::DamageGiftButton>& DamageGift() const { return damageGift_; }
    static void GetFirstRechargeItems(Action cb);
    static void GetCumulativeRechargeItems(Action cb);
    // Queues the popup with the offer that follows a lost battle, unless the player has already seen this offer.
    // `firstCheck`: whether the offer has arrived during the login. If not, the popup is only queued if a new offer has
    // arrived since the last popup.
    void AutoShowDamage(bool firstCheck);

    void OpenFromMainScreen();    // opens the shop at the free offer of the day, or at the packs if it has been taken
    bool IsShowRedPoint() const;  // returns whether a free offer, or the day's gift of a card, waits in the shop

    void OnTables() override { InitShopDataInfo(); }
    void InitAddServerMsgHandler() override;

private:
    void RechargeGift(const Msg::RechargeGiftListS2C& list);
    void UpdateFirstRechargeInfo(const Ref<Msg::RechargeInfo>& info);
    void UpdateMonthCardInfo(const Ref<Msg::MonthCardGiftInfo>& card);
    void UpdateDamageGiftButton(const Ref<Msg::DamageGiftButton>& offer);
    void UpdateWeekCardList(const Msg::WeekCardList& cards);
    void UpdateWeekCardInfo(const Ref<Msg::WeekCardInfo>& pushed);
    void OnUpdateSub(const Ref<Msg::SubscribeInfo>& info);
    void OnCumulativeRechargeInfo(const Ref<Msg::CumulativeRechargeInfo>& info);

    RowGroups<Ovren::GDS::RechargeGift> shop;
    OrderedMap<int32_t, Gift> shopGift;
    Gift showCityRechargeInfo;
    int64_t expireRechargeTime = 0;
    std::map<int, Gift> ServerGift;
    std::vector<Ref<Ovren::GDS::WeeklyCard>> WeekList;
    Ref<Msg::SubscribeInfo> subscribe_;
    Ref<Msg::RechargeInfo> firstRecharge_;
    Ref<Msg::CumulativeRechargeInfo> cumulative_;
    Ref<Msg::DamageGiftButton> damageGift_;
    bool IsAutoShowDamageGift = false;
};
