#include "city/screen/OnlineRewardUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/screen/OnlineRewardModel.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(OnlineRewardUI, li_item, timeLeft, button_close, button_get, OnClickGain)

void OnlineRewardUI::InitUIData(const Values&) {
    model = Model<OnlineRewardModel>();
    OvrenEventManager::RegisterMessage(EventName::RefreshOnlineReward, this, &OnlineRewardUI::Refresh);
    Refresh();
    CallEvery(1.0, &OnlineRewardUI::RefreshTime);
}

// Shows the current gift. At midnight, the first gift of the new day replaces it, unless it could already be taken.
void OnlineRewardUI::Refresh() {
    FillCells(li_item, model->GetReward());
    RefreshTime();
}

void OnlineRewardUI::RefreshTime() {
    const int64_t left = model->GetTimeLeft();
    button_close->SetActive(left > 0);
    button_get->SetActive(left <= 0);
    const std::string ready = Model<ShopModel>()->IsSubscribed() ? Word("UI.TodayOnlineReward") : "";
    timeLeft->SetText(left > 0 ? Word("UI.ThenGetReward", {left}) : ready);
}

void OnlineRewardUI::OnClickGain() {
    // Remembers the reward for the popup, because a push may replace the model's reward before the answer arrives.
    const auto taken = model->GetReward();
    SendOrder(Msg::GetOnlineReward{}, [self = Handle(this), taken] {
        UIManager::OpenRewardsTips(taken);
        OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, 2);
        if (self) self->CloseImmediate(false);
    });
}
