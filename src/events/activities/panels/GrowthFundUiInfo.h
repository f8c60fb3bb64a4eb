#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "ui/widgets/BaseItemData.h"

// The panel of the growth fund. The player buys it once, and gets diamonds back as the main ship grows.
class GrowthFundUiInfo : public ActivityPanel {
public:
    // Shows the activity's name and description; `title`, `des`: their keys.
    void InitData(const std::string& title, const std::string& des);
    void OnBuyGrowthFund();
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(GrowthFundUiInfo)
    void ShowActivity() override;
    void UpdateFund();
    void Handler(Handle<BaseItemData> cell);
    static void ShowBuyTips(int id);

    Handle<LoopScrollRect> scroll;
    Handle<Text> titleTxt, desTxt, totalText, priceText;
    Handle<SceneObject> buttonGo, activeGo;
};

// A list cell that shows a payment of the growth fund and the level that it needs. Its value is a FundItem.
class GrowthFundItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

    FundItem fundData;

private:
    BOUND(GrowthFundItem)
    Handle<Image> bgImage;
    Handle<Text> moneyText, conditionText, buttonText;
    Handle<Button> receiveButton;
};
