#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"
#include "ui/widgets/BaseItemData.h"

// Something that a chest holds, with its name: a Ref<ItemInfoEntity>.
class DailyBoxRewardItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void InitDatas(int itemId, int num);

private:
    BOUND(DailyBoxRewardItem)
    Handle<Image> icon, qulity;
    Handle<Text> itemName, label, count;
};

// What is in a chest of the day, and whether the player has taken it.
class DailyBoxTips : public AnchoredTips {
public:
    void InitUIData(const Values& parameters) override;  // [row of DailyTaskBox, its place, the holes of the mask]
    void UpdateDatas(int id, Vector3 position);

private:
    BOUND(DailyBoxTips)
    Handle<Text> boxName;
    Handle<SceneObject> getGo, rewardParent;
    OvrenUtils::Cells itemList;
};
