#pragma once
#include "core/OvrenUtils.h"
#include "ui/windows/BaseUI.h"

// The popup that appears when a resource is missing. The player can use items, or buy the missing amount with diamonds.
class QuickPuchaseResource : public BaseUI {
public:
    // `parameters`: [message, total amount needed, resource, text of the buy button, title]. Empty texts are replaced
    // by the defaults.
    void InitUIData(const Values& parameters) override;
    void ClickQuickUseBtn();
    void BuyResource();
    // Buys the part of `need` that is still missing, after the player has agreed. `shown` is the price that the player
    // has seen.
    static void Buy(int resource, int64_t need, int shown, bool isAsked, OvrenUtils::Action bought = {});

private:
    BOUND(QuickPuchaseResource)
    int64_t Missing() const;

    Handle<Text> title, message, missing, buyTxt, moneyTxt;
    Handle<Image> resourceIcon;
    int resourceType = 0;
    int64_t needResourceNum = 0;
    int shownPrice_ = 0;
};
