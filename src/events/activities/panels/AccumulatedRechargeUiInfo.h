#pragma once
#include "events/activities/ActivityRewards.h"
#include "events/activities/centre/ActivityPanel.h"
#include "ui/widgets/BaseItemData.h"

// The panel of an activity that sums up the player's purchases: its name, its description, its days, and the gifts.
class AccumulatedRechargeUiInfo : public ActivityPanel {
public:
    // Shows the activity's name and description; `title`, `des`: their keys.
    void InitData(const std::string& title, const std::string& des);
    void InitTimeFormat(int64_t StartTime, int lastDay);

    void OnCreate() override;

private:
    BOUND(AccumulatedRechargeUiInfo)
    void ShowActivity() override;

    Handle<Text> titleTxt, desTxt, timeTxt;
    Handle<LoopScrollRect> scroll;
};

// A list cell that shows the gifts for one sum of purchases. Its value is a Ref<Ovren::GDS::CumulativeRecharge>. The
// player takes the gifts in CumulativeRechargeUI.
class PurchaseGiftsCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(PurchaseGiftsCell)
    Handle<Text> tileText;
    Handle<SceneObject> gifts;
    OvrenUtils::Cells giftCells_;
};
