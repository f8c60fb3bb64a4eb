#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "gds/CumulativeRecharge.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Base class of the two windows with rewards for purchases. Their only button takes the reward, or leads to the shop.
class RechargeThanksUI : public BaseUI {
protected:
    void ShowItems(std::vector<Ref<ItemInfoEntity>> items);
    void Claim(void (*request)(Delegate<void()> granted));
    void GoToShop();

private:
    BOUND(RechargeThanksUI)
    Handle<LoopScrollRect> scroll;
    std::vector<Ref<ItemInfoEntity>> itemEntityList;
};

// The window with the reward for the first purchase.
class FirstRechargeUiInfo : public RechargeThanksUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRecharege();

private:
    BOUND(FirstRechargeUiInfo)
    void ShowButton();

    Handle<Text> rechageText;
};

// The window with the rewards for all purchases together, one tier after the other.
class CumulativeRechargeUI : public RechargeThanksUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRecharege();

    // Returns the tier of the next reward; nothing if the tables lack it.
    static Ref<Ovren::GDS::CumulativeRecharge> CurrentTier();

private:
    BOUND(CumulativeRechargeUI)
    void ShowProgress();

    Handle<Text> titleText, rechageText, rechageBtnText;
    Handle<Image> bgImage;
    Ref<Ovren::GDS::CumulativeRecharge> cumulativeData;
};
