/*
 * Keeps the city's entry to the online reward up to date, both the button in this window and the
 * supply pad, which is told by event. RefreshOnlineReward decides whether the entry is shown and
 * starts a timer, which calls RefreshOnlineRewardTime until the wait is over.
 */
#include "city/City.h"
#include "city/OnlineRewardModel.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/UIManager.h"

namespace {
enum OnlinePlain { kWaits = 0, kReady = 1, kNoMore = 3 };  // how the supply pad in the city looks
}

void City::OpenOnlineReward() { UIManager::OpenMenuUI(UIName::UI_OnlineReward_fulltips); }

void City::RefreshOnlineReward() {
    const auto model = Model<OnlineRewardModel>();
    const bool isOpen = model && model->CheckOpen();
    onlineGo->SetActive(isOpen);
    // Cancelled on each refresh, so that repeated calls do not pile up timers.
    CancelCall(&City::RefreshOnlineRewardTime);
    if (!isOpen) return OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kNoMore);
    RefreshOnlineRewardTime();
    if (model->GetTimeLeft() > 0) CallEvery(1, &City::RefreshOnlineRewardTime, 1);
}

void City::RefreshOnlineRewardTime() {
    const auto model = Model<OnlineRewardModel>();
    if (!model) return CancelCall(&City::RefreshOnlineRewardTime);  // the player is leaving
    const int64_t left = model->GetTimeLeft();
    onlineTime->SetText(left > 0 ? OvrenUtils::GetShortTimeString(static_cast<int>(left)) : "");
    onlineNew->SetActive(left <= 0);
    OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, left > 0 ? kWaits : kReady);
    // At 0 the reward is ready and nothing is left to count; the next RefreshOnlineReward starts a
    // new countdown if needed.
    if (left <= 0) CancelCall(&City::RefreshOnlineRewardTime);
}
