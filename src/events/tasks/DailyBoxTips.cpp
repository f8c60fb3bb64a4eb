#include "events/tasks/DailyBoxTips.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTaskBox.h"
#include "gds/ItemNew.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(DailyBoxRewardItem, icon, qulity, itemName, label, count)
BIND(DailyBoxTips, boxName, getGo, rewardParent)

void DailyBoxRewardItem::ChangeData(int, const Value& item) {
    const auto reward = item.As<Ref<ItemInfoEntity>>();
    InitDatas(reward->id, static_cast<int>(reward->count));
}

void DailyBoxRewardItem::InitDatas(int itemId, int num) {
    const auto sprite = [](const std::string& name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, "item_icon");
    };
    const auto item = ItemNewManager::Instance()->GetDataByID(itemId);
    icon->SetSprite(sprite(item->GetIcon()));
    qulity->SetSprite(sprite(BagModel::GetQualityIcon(item->GetQuality())));
    itemName->SetText(Word(item->GetName()));
    label->SetText(BagModel::GetItemLabel(*item));
    count->SetText(std::to_string(num));
    count->Owner().SetActive(num > 0);
}

void DailyBoxTips::InitUIData(const Values& parameters) {
    clickEvent = parameters[2].Or(Holes());
    UpdateDatas(parameters[0].As<int>(), parameters[1].As<Vector3>());
}

void DailyBoxTips::UpdateDatas(int id, Vector3 position) {
    const auto box = DailyTaskBoxManager::Instance()->GetDataByID(id);
    boxName->SetText(Word("UI.ActivityBox", {box->GetBoxScore()}));
    getGo->SetActive(Model<TaskModel>()->IsGetRewardsForId(id));
    OvrenUtils::AddItems(TaskModel::GetRewards(*box), rewardParent, itemList, "DailyBoxReward_cell");
    PointAt(position, Vector2(0), /*isBeside=*/false);
}
