#pragma once
#include "city/bag/ItemInfoEntity.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

// The page of the month card: to buy it, to take the day's gift, and to buy more days when few are left.
class ShopMonthUIInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void Hide() override;
    void Init();  // fills the page, and updates it whenever the month card changes, until UnRegister is called
    void UnRegister();
    void UpdateMonthCard();

    void Recharege();
    void ReceiveItem();

private:
    BOUND(ShopMonthUIInfo)
    void ShowGift();

    Handle<SceneObject> firstTipsGo, buyTipsGo, reBuyTipsGo, awardTipsGo, awardGetTipsGo;
    Handle<SceneObject> firstBuyGo, buyGo;
    Handle<Button> getAwardGo;
    Handle<Text> oldPriceText, nowPriceText, buyText, getAwardText, remainTimeText;
    Handle<SceneObject> parent;  // parent of the cells that show the day's gift

    std::vector<Ref<ItemInfoEntity>> entitys;
    bool IsInitItem = false;
};

// A window that contains only the page of the month card.
class MonthCardUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnDestroy() override;

private:
    BOUND(MonthCardUiInfo)
    Handle<ShopMonthUIInfo> MonthUIInfo;
};
