#pragma once
#include <vector>

#include "net/BaseModel.h"

// What the shop offers to this player, and what he has bought for a time.
class ShopModel : public BaseModel {
public:
    int GetSubscribeExpire() const {
        return subscribe_ ? subscribe_->subscribeExpire : 0;
    }  // server time; 0: never had one
    bool IsSubscribed() const;
    bool HasMonthCard() const;

    // The offer that the main screen shows, as long as it lasts.
    const Ref<Msg::RechargeGiftInfo>& GetCityShowGiftInfo() const;
    int64_t GetExpireRechargeTime() const { return expireRechargeTime; }  // server time

    bool IsShowRedPoint() const;  // something in the shop waits to be taken

    void InitAddServerMsgHandler() override;

private:
    void ReceiveSubscribeInfo(const Ref<Msg::SubscribeInfo>& info);
    void RechargeGift(const Msg::RechargeGiftListS2C& list);
    void CheckDailyRedable(const Msg::RechargeGiftListS2C& list);
    void UpdateMonthCardInfo(const Ref<Msg::MonthCardGiftInfo>& card);
    void UpdateWeekCardList(const Msg::WeekCardList& cards);

    Ref<Msg::SubscribeInfo> subscribe_;
    Ref<Msg::RechargeGiftInfo> showCityRechargeInfo;
    int64_t expireRechargeTime = 0;
    bool IsDailyGet = false, IsWeekCardsGet = false;
    Ref<Msg::MonthCardGiftInfo> MonthCardInfo;
};
