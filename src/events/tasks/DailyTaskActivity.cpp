#include "events/tasks/DailyTaskActivity.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTaskBox.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(DailyTaskActivity, boxId, score, getReward, getEffect, ClickReward)

void DailyTaskActivity::UpdateBoxStatus(UIMaskManager::OvrenUiClickEvent holes) {
    clickEvent = std::move(holes);
    dtb = DailyTaskBoxManager::Instance()->GetDataByID(boxId);
    Owner().SetActive(bool(dtb));
    if (!dtb) return;
    const auto tasks = Model<TaskModel>();
    const bool isEmpty = tasks->IsGetRewardsForId(boxId);
    score->SetText(std::to_string(dtb->GetBoxScore()));
    getReward->SetActive(isEmpty);
    getEffect->SetActive(!isEmpty && tasks->GetCurrentScore() >= dtb->GetBoxScore());
}

void DailyTaskActivity::ClickReward() {
    if (!getEffect->IsActive()) return OpenTips();
    SendOrder(Msg::GetDailyScoreReward{.Id = boxId}, [box = dtb] {
        UIManager::OpenRewardsTips(TaskModel::GetRewards(*box));
        OvrenEventManager::SendMessage(EventName::Refresh_DailyTask);
    });
    const auto isLater = [this](const auto& box) { return box.first > boxId; };
    if (std::ranges::none_of(DailyTaskBoxManager::Instance()->GetAllDataDict(), isLater))
        Model<PlayerInfoModel>()->CheckRateNotice();
}

void DailyTaskActivity::OpenTips() const {
    const auto tips = ShowItemTipsEntity::At(*Owner().Rect(), TaskModel::GetRewards(*dtb),
                                             Word("UI.ActivityBox", {dtb->GetBoxScore()}));
    tips->clickEvent = clickEvent;
    ShowItemInfoTips::Show(tips);
}
