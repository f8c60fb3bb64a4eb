#include "events/tasks/DailyTaskActivity.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTaskBox.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(DailyTaskActivity, score, getReward, getEffect, ClickReward)
TEMPLATES(DailyTaskActivity, "ActivityBox")

namespace {

std::vector<Ref<ItemInfoEntity>> ContentsOf(const Ovren::GDS::DailyTaskBox& box) {
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : box.GetBoxItem())
        if (item.size() > 1) items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item[0], .count = item[1]}));
    return items;
}

bool IsLast(const Ovren::GDS::DailyTaskBox& box) {
    return !DailyTaskBoxManager::Instance()->GetDataByID(box.GetID() + 1);
}

}  // namespace

void DailyTaskActivity::ChangeData(int index, const Value& item) {
    mIndex = index;
    dtb = item.As<Ref<Ovren::GDS::DailyTaskBox>>();
    const auto tasks = Model<TaskModel>();
    const bool isEmpty = tasks->IsGetRewardsForId(dtb->GetID());
    score->SetText(std::to_string(dtb->GetBoxScore()));
    getReward->SetActive(isEmpty);
    getEffect->SetActive(!isEmpty && tasks->GetCurrentScore() >= dtb->GetBoxScore());
}

void DailyTaskActivity::ClickReward() {
    if (!getEffect->IsActive()) return OpenTips();
    AskServer(RouteName::GetDailyScoreReward, Msg::GetDailyScoreReward{.Id = dtb->GetID()}, [box = dtb] {
        UIManager::OpenRewardsTips(ContentsOf(*box));
        if (IsLast(*box)) Model<PlayerInfoModel>()->CheckRateNotice();
    });
}

void DailyTaskActivity::OpenTips() const {
    ShowItemInfoTips::Show(ShowItemTipsEntity::At(
        *Owner().Rect(), ContentsOf(*dtb), LocalizationMgr::GetTextForKey("UI.ActivityBox", {dtb->GetBoxScore()})));
}
