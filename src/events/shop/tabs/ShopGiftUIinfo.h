#pragma once
#include "core/Countdown.h"
#include "core/OvrenTimeManager.h"
#include "ui/windows/InfoUiBase.h"

class BaseItemData;
class LoopScrollRect;

// The shop's tab of gift packs.
class ShopGiftUIinfo : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void RequestData(Handle<BaseItemData> item);

private:
    BOUND(ShopGiftUIinfo)
    void ShowGifts(const Msg::RechargeGiftListS2C& list);

    Handle<LoopScrollRect> loopScrollRectGift;
};

// The shop's tab of the day's offers. When none is left, it counts down to midnight, which brings new ones.
class ShopDailyUIInfo : public InfoUiBase, public IOvrenTimeListener {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void Hide() override;
    void RequestData(Handle<BaseItemData> item);
    void OvrenUpdate(float delta) override;

private:
    BOUND(ShopDailyUIInfo)
    void ShowGifts(const Msg::RechargeGiftListS2C& list);
    void FollowOffers();

    Handle<LoopScrollRect> loopScrollRectDaily;
    Handle<Text> dailyRemainText;
    Countdown midnight_;
};
