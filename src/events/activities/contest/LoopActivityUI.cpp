/*
 * Shows a contest before its start or while it runs, and moves from one state to the next by
 * itself. ShowActivity requests the record; ShowAnswer then compares its start with the server's
 * time and fills one of the two halves of the panel. Both halves use CountDown, which keeps its
 * text and target in currentShowTime and totalTime, so a single countdown runs at a time. When it
 * runs out, CalTime fetches the activity again, and the answer brings up the started contest or
 * its next stage.
 */
#include "events/activities/contest/LoopActivityUI.h"

#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/activities/contest/LoopDoingRankUI.h"
#include "gds/ActivityTaskData.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(ActivityStageTab, stageTxt, noGetStage, currentStage, getStage)
BIND(LoopStageCellUI, title, progress, rewardsRoot)
BIND(LoopActivityUI, readyGo, doingGo, rewardsRoot, title, timeTxt, rewardsTxt, starTime, doingTitle, doingTime,
     doingStarTime, stageTxt, stageDesc, scoreTitle, scoreTxt, rankTxt, totalRankTxt, stageTabs, scrollRect, historyBtn,
     ClickDoingHistoryRank, ClickHistoryRank, ShowGrayHistoryBtn, OpenHelpDetail, ShowRules)

static constexpr int kContestHelp = 17;

// With stage 2 running, tab 1 shows getStage, tab 2 currentStage and tab 3 noGetStage. Exactly one
// of the three is active.
void ActivityStageTab::Show(int stage, int running) {
    stageTxt->SetText(Word("UI.TaskStage", {stage}));
    getStage->SetActive(stage < running);
    currentStage->SetActive(stage == running);
    noGetStage->SetActive(stage > running);
}

void LoopStageCellUI::ChangeData(int /*index*/, const Value& item) {
    const auto mark = item.As<LoopStageEntity>();
    const int needed = mark.taskDetail->GetCondition();
    const std::string goal = Word("UI.TaskPointReach", {needed});
    title->SetText(mark.loopTask->Score < needed ? goal
                                                 : Word("UI.TextAndMore", {goal, Word("UI.TaskAlreadyAchieved")}));
    // The cast keeps the fraction, so 150 points of 200 give 0.75, and the max avoids a division
    // by zero when no points are needed.
    progress->SetValue(static_cast<double>(mark.loopTask->Score) / std::max(1, needed));
    ActivityRewards::Show(ItemInfoEntity::OfPairs(mark.taskDetail->GetAwards()), rewardsRoot, dataCells,
                          mark.maskManager, CellName::TaskReward_cell);
}

// ---- The panel of the contest

void LoopActivityUI::ShowActivity() {
    // A countdown that ran out while this request is under way would send another one.
    CancelCall(&LoopActivityUI::CalTime);
    GetActivityInfo();
}

void LoopActivityUI::ShowAnswer() {
    OvrenUtils::GetCurrentSeverTime() < activityInfo->startTime ? InitReadyData() : InitDoingData();
}

void LoopActivityUI::InitReadyData() {
    readyGo->SetActive(true);
    doingGo->SetActive(false);
    const int64_t start = activityInfo->startTime;
    timeTxt->SetText(Word("UI.ActivityUTCTime", {start, start + activityCenter->GetLastDay() * ActivityModel::kDay}));
    title->SetText(Word(activityCenter->GetActivityTitle()));
    rewardsTxt->SetText(
        Word("UI.TextAndRest", {Word(activityCenter->GetActivityTitle()), Word("UI.TopCommanderAward")}));
    ActivityRewards::Show(ActivityModel::GetLoopActivityRewards(activityInfo->id), rewardsRoot, rewardsList,
                          maskManager);
    CountDown(starTime, start);
}

void LoopActivityUI::InitDoingData() {
    const auto loop = activityInfo->loopTasks;
    // Without a running task there is no stage to show, so the panel stays as it was.
    if (!loop) return;
    const auto stage = ActivityTaskDataManager::Instance()->GetDataByID(loop->taskId);
    readyGo->SetActive(false);
    doingGo->SetActive(true);
    doingTitle->SetText(Word(activityCenter->GetActivityTitle()));
    doingTime->SetText(RemainingTime());

    // The rows whose group is this activity are its stages. If there are 3, the tabs from the
    // fourth on are hidden.
    const auto stages = std::ranges::count(ActivityTaskDataManager::Instance()->GetAllDataDict(), activityInfo->id,
                                           [](const auto& row) { return row.second->GetGroupId(); });
    for (int number = 1; const auto& tab : stageTabs) {
        tab->Owner().SetActive(number <= stages);
        tab->Show(number++, stage->GetStage());
    }
    FillCells(scrollRect, Model<ActivityModel>()->GetActivityTaskDetails(stage->GetID(), loop, maskManager));
    ShowStanding(*stage);
    // A stage lasts whole days from its own start: with a duration of 2, it ends two days after
    // loop->StartTime.
    CountDown(doingStarTime, loop->StartTime + stage->GetDurationTime() * ActivityModel::kDay);
}

void LoopActivityUI::ShowStanding(const Ovren::GDS::ActivityTaskData& stage) {
    // Rank 0 is not a place but stands for a player outside the ranking.
    const auto place = [](int rank) { return rank == 0 ? Word("UI.ExceedLimit") : std::to_string(rank); };
    // InitDoingData has already checked that loopTasks exists.
    const Msg::LoopTask& loop = *activityInfo->loopTasks;
    // The texts are found by discipline, not by stage: each contest has its disciplines in another order.
    stageDesc->SetText(Word(fmt::format("UI.TaskStageDe{}", stage.GetTaskType())));
    stageTxt->SetText(Word(fmt::format("UI.TaskStage{}", stage.GetTaskType())));
    scoreTitle->SetText(Word("UI.TaskStagePoint", {stage.GetStage()}));
    scoreTxt->SetText(OvrenUtils::GetStrForNumber(loop.Score));
    rankTxt->SetText(place(loop.rank));
    totalRankTxt->SetText(place(loop.totalRank));
}

// Counts down to `until` in this text. If that time has passed, clears the text instead: the end of a countdown makes
// the panel fetch the activity, and the response would start the next countdown at once.
void LoopActivityUI::CountDown(const Handle<Text>& text, int64_t until) {
    // Ends the previous countdown before its text and target are replaced. This also leaves no
    // call behind if `until` has already passed.
    CancelCall(&LoopActivityUI::CalTime);
    currentShowTime = text;
    totalTime = until;
    if (until <= OvrenUtils::GetCurrentSeverTime()) return text->SetText("");
    CallEvery(1, &LoopActivityUI::CalTime, 1);
    // Shows the first value at once instead of after a second.
    CalTime();
}

void LoopActivityUI::CalTime() {
    const auto remaining = static_cast<int>(totalTime - OvrenUtils::GetCurrentSeverTime());
    // The last tick comes after the end, when the remainder is negative, and still shows zero.
    currentShowTime->SetText(OvrenUtils::GetHoursString(std::max(remaining, 0), /*showZero=*/true));
    doingTime->SetText(RemainingTime());
    if (remaining >= 0) return;  // at 0, waits another second, because this device's clock may be ahead of the server's
    CancelCall(&LoopActivityUI::CalTime);
    // A hidden panel only stops counting and sends no request.
    if (Owner().IsActive()) GetActivityInfo();
}

// ---- Buttons of the panel

void LoopActivityUI::ClickDoingHistoryRank() {
    const FetchNowOrFail now;
    // The answer may come after the panel is gone, so the callback holds a Handle and tests it. It
    // passes on the record that the panel has by then.
    LoopDoingRankUI::RequestRanking(
        activityInfo->id, LoopDoingRankUI::OfStage, [self = Handle(this)](const auto& ranking) {
            if (self) UIManager::OpenMenuUI(UIName::UI_LoopDoingRank, {ranking, self->activityInfo});
        });
}

void LoopActivityUI::ClickHistoryRank() {
    const FetchNowOrFail now;
    const auto open = [this](const Ref<Msg::ActHistoryRankInfo>& answer) {
        // Without past rankings, the player gets a notice instead of an empty window.
        if (answer->ranks.empty()) return ShowGrayHistoryBtn();
        UIManager::OpenMenuUI(UIName::UI_LoopHistoryRank, {answer});
    };
    FetchFromServer<Msg::ActHistoryRankInfo>(Msg::GetActHistoryRank{.activityId = activityInfo->id}, {this, open});
}

void LoopActivityUI::ShowGrayHistoryBtn() { UIManager::ShowNoticeByLangueKey(historyBtn->grayTipTxt); }
void LoopActivityUI::OpenHelpDetail() { UIManager::OpenMenuUI(UIName::UI_Help, {kContestHelp}); }
void LoopActivityUI::ShowRules() { UIManager::OpenMenuUI(UIName::UI_LoopActivityRule); }
