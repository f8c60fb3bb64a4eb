/*
 * Shows the leading places in a contest's running stage or in the whole contest, with the player's
 * own standing and reward. InitUIData receives a stage ranking that the caller has already
 * fetched, while the overall ranking is requested when it is first shown and then kept in
 * totalRankInfo. Two toggles choose between them, and ShownStage turns that choice into a stage
 * number, with 0 for the whole contest. FollowContest takes over newer activity records and renews
 * the rankings when the stage changes.
 */
#include "events/activities/contest/LoopDoingRankUI.h"

#include "alliance/members/AllianceModel.h"
#include "core/Countdown.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "events/activities/RankBadge.h"
#include "gds/ActivityCenter.h"
#include "gds/ActivityTaskData.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(LoopDoingRankUI, stageToggle, totalToggle, scrollRect, maskManager, badge, playerPic, name, allianceName, score,
     rewardsTime, rewardsRoot, ClickStageRank, ClickTotalRank)
BIND(LoopActivityRuleUI)

static constexpr int kLastShownRank = 100;

void LoopDoingRankUI::RequestRanking(int activityId, Ranking ranking,
                                     std::function<void(const Ref<Msg::ActRankInfo>&)> then) {
    // `then` is called only for an answer without an error; otherwise the error is logged and the
    // caller hears nothing. The callback holds a copy of it, because the answer comes later.
    FetchFromServer<Msg::ActRankInfo>(
        Msg::GetActCurRank{.activityId = activityId, .rankType = ranking, .startRank = 1, .endRank = kLastShownRank},
        [then](const Ref<Msg::ActRankInfo>& answer) {
            if (answer->ErrorCode < 1) return then(answer);
            OvrenDebug::LogError(fmt::format("get act rank info data error=={}", answer->ErrorCode));
        });
}

void LoopDoingRankUI::InitUIData(const Values& parameters) {
    stageRankInfo = parameters[0].As<Ref<Msg::ActRankInfo>>();
    activityInfo = parameters[1].As<Ref<Msg::ActivityInfo>>();
    InitMyCommonData();
    // A pending ShowTime means that this window is already set up. Going on would register the
    // handlers and timers a second time.
    if (IsCallPending(&LoopDoingRankUI::ShowTime)) return;
    for (const auto news : {EventName::Update_ActivityInfo, EventName::Update_AllActivity})
        AddEventHandler(news, &LoopDoingRankUI::FollowContest);
    CallEvery(1, &LoopDoingRankUI::ShowTime);
    CallAfter(0.1, &LoopDoingRankUI::LateShowRankList);
}

// Switching on a toggle that is already on changes nothing, so in that case the handler is called
// directly.
void LoopDoingRankUI::LateShowRankList() { stageToggle->IsOn() ? ClickStageRank() : stageToggle->SetOn(true); }

void LoopDoingRankUI::InitMyCommonData() {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto alliance = Model<AllianceModel>();
    RoleModel::SetHeadImage(playerPic, player->HeadId);
    name->SetText(player->name);
    allianceName->SetText(alliance->IsInAlliance() ? alliance->GetAllianceAllName() : "");
}

void LoopDoingRankUI::ClickStageRank() {
    if (!stageToggle->IsOn() || !activityInfo || !activityInfo->loopTasks) return;
    ShowTime();
    InitMyRankData();
    InitScrollViewData(stageRankInfo->ranks);
}

void LoopDoingRankUI::ClickTotalRank() {
    if (!totalToggle->IsOn() || !activityInfo->loopTasks) return;
    totalRankInfo ? InitScrollViewData(totalRankInfo->ranks) : RequestTotalRankData();
    ShowTime();
    InitMyRankData();
}

void LoopDoingRankUI::RequestTotalRankData() {
    RequestRanking(activityInfo->id, OfAll, [self = Handle(this)](const auto& ranking) {
        if (!self) return;
        self->totalRankInfo = ranking;
        // The answer is kept in either case, but drawn only if the player hasn't gone back to the
        // stage ranking.
        if (self->totalToggle->IsOn()) self->InitScrollViewData(ranking->ranks);
    });
}

// Shows the next stage's ranking when a stage has ended. After the last stage, the old ranking stays, so that the
// player can read who has won.
void LoopDoingRankUI::FollowContest() {
    const auto before = std::exchange(activityInfo, Model<ActivityModel>()->GetActivityInfo(activityInfo->id));
    // If the contest has left the model or has no running task, the old record stays, because
    // ShownStage and InitMyRankData read loopTasks without a check.
    if (!activityInfo || !activityInfo->loopTasks) activityInfo = before;
    if (activityInfo == before || activityInfo->loopTasks->taskId == before->loopTasks->taskId) return;
    // The overall ranking is out of date too. Once it is cleared, ClickTotalRank sends a new
    // request.
    totalRankInfo = nullptr;
    RequestRanking(activityInfo->id, OfStage, [self = Handle(this)](const auto& ranking) {
        if (!self) return;
        self->stageRankInfo = ranking;
        self->stageToggle->IsOn() ? self->ClickStageRank() : self->ClickTotalRank();
    });
}

int LoopDoingRankUI::ShownStage() const {
    if (totalToggle->IsOn()) return 0;
    return ActivityTaskDataManager::Instance()->GetDataByID(activityInfo->loopTasks->taskId)->GetStage();
}

void LoopDoingRankUI::ShowTime() {
    const auto loop = activityInfo->loopTasks;
    // Stays 0 if neither case below applies; no time is left then, and the text is cleared.
    int64_t end = 0;
    if (stageToggle->IsOn() && loop)
        end = loop->StartTime +
              ActivityTaskDataManager::Instance()->GetDataByID(loop->taskId)->GetDurationTime() * ActivityModel::kDay;
    else if (const auto row = ActivityCenterManager::Instance()->GetDataByID(activityInfo->id);
             row && totalToggle->IsOn())
        end = activityInfo->startTime + row->GetLastDay() * ActivityModel::kDay;
    const int left = Countdown::Until(end).Left();
    rewardsTime->SetText(left > 0 ? Word("UI.TaskRewards", {OvrenUtils::GetHoursString(left)}) : "");
}

void LoopDoingRankUI::InitMyRankData() {
    const Msg::LoopTask& loop = *activityInfo->loopTasks;
    // Stage 0 takes the player's values for the whole contest, another stage those of the running
    // one.
    const int stage = ShownStage(), rank = stage == 0 ? loop.totalRank : loop.rank;
    score->SetText(OvrenUtils::GetStrForNumber(stage == 0 ? loop.totalScore : loop.Score));
    rank == 0 ? badge->ShowUnranked() : badge->InitRankTitle(rank);
    const auto prize = Model<ActivityModel>()->GetTaskRewardsForRank(activityInfo->id, stage, rank);
    ActivityRewards::Show(ActivityModel::RewardsOf(prize), rewardsRoot, cellGos, maskManager);
}

// Fills the ranking. Ranks with a reward are shown even if they are still free.
void LoopDoingRankUI::InitScrollViewData(const std::vector<Ref<Msg::RankInfo>>& infoList) {
    const int stage = ShownStage(), held = static_cast<int>(infoList.size());
    int places = held;
    // With 3 ranked players and rewards up to ranks 10 and 500, the number of lines grows to 10,
    // then to min(500, 100) = 100. If more players are ranked than rewarded, their number decides.
    for (const auto& prize : Model<ActivityModel>()->GetTaskRewardsForRank(activityInfo->id, stage))
        places = std::max(places, std::min(prize->GetEndRank(), kLastShownRank));
    std::vector<LoopActivityRankEntity> lines;
    // Ranks start at 1, the vector at 0. A free place has no rankInfo but still gets its rank,
    // from which its reward can be found.
    for (int i = 0; i < places; ++i)
        lines.push_back({.rankInfo = i < held ? infoList[i] : nullptr,
                         .activityId = activityInfo->id,
                         .stage = stage,
                         .rankIndex = i + 1,
                         .maskManager = maskManager});
    scrollRect->ClearCells();
    FillCells(scrollRect, lines);
}
