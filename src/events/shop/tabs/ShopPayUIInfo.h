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
    void OpenFund();

private:
    BOUND(ShopPayUIInfo)
    void ShowPacks(const Msg::RechargeGiftListS2C& list);
    void ShowBetterOffers();
    void ShowMonthCard();
    void ShowFund();

    Handle<LoopScrollRect> loopScrollRectPay;
    // Lead to the month card and to the growth fund, which bring more for their price. Hidden while the player has
    // them.
    Handle<SceneObject> monthCard, fund;
    Handle<SceneObject> betterOffers;  // the row with both
    Handle<Text> monthCardText, fundText;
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
