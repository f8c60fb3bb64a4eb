#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "events/activities/centre/GMTActivityTitleUI.h"
#include "ui/widgets/BaseItemData.h"

class ItemInfoDataCell;

// A widget that shows an item that an offer costs or gives.
class ExchangeItem : public Component {
public:
    void InitItem(int id, int count);
    void UpdateCountColor();  // shows how many pieces of the item the player has, and how many the offer costs
    void HideItemCount();

    bool CouldChange = false;  // whether the player has enough of the item for the offer

private:
    BOUND(ExchangeItem)
    Handle<ItemInfoDataCell> item;
    int itemId = 0, needCount = 0;
};

// A list cell that shows an offer of an exchange activity. Its value is a Ref<Msg::ExchangeData>.
class ActivityType18InfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnExchange();

    Ref<Msg::ExchangeData> exchangeData;

private:
    BOUND(ActivityType18InfoCell)
    void InitCondition();
    void InitExchange();
    void InitExchangeCount();

    std::vector<Handle<ExchangeItem>> items;
    Handle<ExchangeItem> exchangeItem;
    Handle<Text> nameText, exchangeCountText;
    Handle<Button> exchangeButton;
    bool IsShipLev = false, IsExchangeEnable = false;
};

// The panel of an activity in which the player exchanges items for other items.
class ActivityType18InfoUI : public ActivityPanel {
public:
    void OnSetMark();
    void OnDisable() override;

private:
    BOUND(ActivityType18InfoUI)
    void ShowActivity() override;
    void UpdateCheckMark();
    void UpdateExchangeData();
    void RefreshOffers();
    void OnExchangeItem(Handle<BaseItemData> item);
    void OnUnRegister();

    Handle<GMTActivityTitleUI> title;
    Handle<LoopScrollRect> scrollRect;
    Handle<SceneObject> markGo;
};
