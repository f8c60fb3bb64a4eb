#pragma once
#include "gds/RechargeGift.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The shop's tab of diamond packs.
class ShopPayUIInfo : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void OnGetRecharge(Handle<BaseItemData> item);
    void OpenMonthCard();

private:
    BOUND(ShopPayUIInfo)
    void ShowPacks(const Msg::RechargeGiftListS2C& list);
    void ShowMonthCard();

    Handle<LoopScrollRect> loopScrollRectPay;
    // Leads to the month card, which brings more for its price. Hidden while the player has one.
    Handle<SceneObject> monthCard;
    Handle<Text> monthCardText;
};

// A list cell that sells a pack of diamonds. Its value is a Ref<Ovren::GDS::RechargeGift>.
class RechargeShopCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void BuyDiamond();

private:
    BOUND(RechargeShopCell)
    Handle<Image> Icon;
    Handle<Text> Name, Diamond, Price, AddBonus, FirstCharge;
    Handle<SceneObject> firstIcon;
    Ref<Ovren::GDS::RechargeGift> rechargeGift;
};
