#pragma once
#include "gds/WeeklyCard.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The panel that lists the week cards.
class ShopWeekUIInfo : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void UpdateWeekGift(const Value& card);

private:
    BOUND(ShopWeekUIInfo)
    Handle<LoopScrollRect> loopScrollRectWeek;
};

// A list cell in which the player buys a week card or takes its gift for the day. Its value is a
// Ref<Msg::WeekCardInfo>. Its index is the card's id.
class WeekGiftCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateState(const Ref<Msg::WeekCardInfo>& info);
    void OnRecharge();

private:
    BOUND(WeekGiftCell)
    void ShowBuff();
    void ShowOffer();

    Handle<Text> nameText, desText, buffDesTime, moneyText, priceText, remainTimeText;
    Handle<Image> icoImage;
    Handle<SceneObject> remainGo, newGo;

    Ref<Msg::WeekCardInfo> weekInfo;
    Ref<Ovren::GDS::WeeklyCard> weekData;
};
