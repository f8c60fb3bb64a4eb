#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"
#include "ui/widgets/BaseItemData.h"

// A list cell that shows an item in a chest, with its name. Its value is a Ref<ItemInfoEntity>.
class DailyBoxRewardItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void InitDatas(int itemId, int num);

private:
    BOUND(DailyBoxRewardItem)
    Handle<Image> icon, qulity;
    Handle<Text> itemName, label, count;
};

// Tips with the contents of one of the day's chests. They also say whether the player has taken the contents.
class DailyBoxTips : public AnchoredTips {
public:
    // `parameters`: [id of the chest in the table DailyTaskBox, position of the chest, function that finds elements
    // which still get taps while the tips are open]
    void InitUIData(const Values& parameters) override;
    void UpdateDatas(int id, Vector3 position);

private:
    BOUND(DailyBoxTips)
    Handle<Text> boxName;
    Handle<SceneObject> getGo, rewardParent;
    OvrenUtils::Cells itemList;
};
