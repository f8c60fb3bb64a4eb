#include "events/activities/ActivityRankWindow.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenDebug.h"
#include "events/activities/ActivityModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/ActivityType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ActivityRankWindow, loopScrollRect, nameText, rankTxt, noAllianceGo)

namespace {

constexpr int kLast = 100;

}  // namespace

void ActivityRankWindow::InitUIData(const Values& parameters) {
    serverActivity = parameters[0].As<Ref<Msg::ActivityInfo>>();
    if (!serverActivity) return;
    ShowTitle();
    ShowMyRank();
    OnRequestRank();
}

void ActivityRankWindow::ShowTitle() {
    const auto [ofPlayers, ofAlliances] = GetTitles();
    nameText->SetText(LocalizationMgr::GetTextForKey(IsAllianceRank() ? ofAlliances : ofPlayers,
                                                     {ActivityModel::GetActivityTitle(serverActivity)}));
}

void ActivityRankWindow::OnRequestRank() {
    FetchFromServer<Msg::ActRankInfo>(
        Msg::GetActCurRank{.activityId = serverActivity->id, .startRank = 1, .endRank = kLast},
        {this, &ActivityRankWindow::ReceiveRank});
}

void ActivityRankWindow::ReceiveRank(const Ref<Msg::ActRankInfo>& answer) {
    if (answer->ErrorCode >= 1)
        return OvrenDebug::LogError(fmt::format("get act rank info data error=={}", answer->ErrorCode));
    ShowActRank(*answer);
    ShowMyRank();
}

bool ActivityRankWindow::IsAllianceRank() const {
    return ActivityModel::GetActivityType(serverActivity) == ActivityType::AllianceRankActivity;
}
bool ActivityRankWindow::IsOutside() const { return IsAllianceRank() && !Model<AllianceModel>()->IsInAlliance(); }

void ActivityRankWindow::ShowMyRank() {
    noAllianceGo->SetActive(IsOutside());
    rankTxt->Owner().SetActive(!IsOutside());
    const int rank = serverActivity->rank;
    rankTxt->SetText(
        LocalizationMgr::GetTextForKey(IsAllianceRank() ? "UI.ActivityAllianceRanking" : "UI.ActivityMyRanking",
                                       {rank < 1 ? "--" : std::to_string(rank)}));
}

void ActivityRankWindow::Change(std::string_view window) {
    CloseImmediate(true);
    UIManager::OpenMenuUI(window, {serverActivity});
}
