#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenEventManager.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ActivityCenter.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/RewardRules.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

namespace {

// Seconds. If an activity ends at most this long after midnight, the calendar shows the previous day as its last one.
constexpr int kAroundMidnight = 9;

Ref<Msg::TaskInfo> TaskOf(const Msg::ActivityInfo& activity, int id) {
    for (const auto& task : activity.Tasks)
        if (task->TaskId == id) return task;
    return nullptr;
}

// Sorts tasks: those with a reward to take come first, those whose reward was taken come last.
void SortByState(auto& cells) {
    std::ranges::stable_sort(cells, std::greater(), [](const auto& cell) { return cell.taskInfo->State; });
}

}  // namespace

// ---- Tasks of activities

const std::vector<Ref<Ovren::GDS::ActTask>>& ActivityModel::TaskRowsOf(int actId) {
    if (actTaskDict.IsEmpty())
        actTaskDict.Sort(ActTaskManager::Instance()->GetAllDataDict(), &Ovren::GDS::ActTask::GetActId);
    return actTaskDict.Of(actId);
}

std::vector<ActivityCellEntity> ActivityModel::GetActivityType2(const Activity& activityInfo,
                                                                const Handle<UIMaskManager>& maskManager, bool IsSort) {
    if (maskManager) maskManager->ClearAllClickArea();
    std::vector<ActivityCellEntity> cells;
    for (const auto& row : TaskRowsOf(activityInfo->id))
        if (const auto task = TaskOf(*activityInfo, row->GetID())) cells.push_back({maskManager, task, activityInfo});
    if (IsSort) SortByState(cells);
    return cells;
}

std::vector<SevenGroupEntity> ActivityModel::GetSubTitleForDays(int actId, int day) {
    std::vector<SevenGroupEntity> groups;
    for (const auto& row : TaskRowsOf(actId))
        if (row->GetStartTime() == day &&
            std::ranges::count(groups, row->GetGroupId(), &SevenGroupEntity::groupId) == 0)
            groups.push_back({row->GetGroupId(), row->GetGroupName()});
    return groups;
}

std::vector<SevenDayCellEntity> ActivityModel::GetActTaskList(const Activity& activityInfo, int day, int groupId,
                                                              const Handle<UIMaskManager>& maskManager,
                                                              Vector3 boxPosition) {
    if (maskManager) maskManager->ClearAllClickArea();
    std::vector<SevenDayCellEntity> cells;
    for (const auto& row : actTaskDict.Of(activityInfo->id)) {
        if (row->GetStartTime() != day || row->GetGroupId() != groupId) continue;
        if (const auto task = TaskOf(*activityInfo, row->GetID()))
            cells.push_back({maskManager, task, activityInfo, boxPosition});
    }
    SortByState(cells);
    return cells;
}

bool ActivityModel::IsGetRewards(const Activity& info, int day, int groupId) {
    return std::ranges::any_of(GetActTaskList(info, day, groupId, nullptr, Vector3(0)),
                               [](const auto& cell) { return cell.taskInfo->State == TaskState::Done; });
}

int ActivityModel::GetSevenDaysBoxCount(int actId) {
    int count = 0;
    for (const auto& row : TaskRowsOf(actId))
        if (const auto& box = row->GetBoxReward(); box.size() > 1 && box[0] > 0) count += box[1];
    return count;
}

int ActivityModel::GetSevenDayTime(int actId) {
    int days = 1;
    for (const auto& row : TaskRowsOf(actId)) days = std::max(days, row->GetStartTime());
    return days;
}

int ActivityModel::GetSevenActivityDurDay(int actId) const {
    const auto row = ActivityCenterManager::Instance()->GetDataByID(actId);
    if (!row) return 0;
    const int64_t end = GetActivityInfo(actId)->startTime + row->GetLastDay() * kDay;
    return static_cast<int>((end - OvrenUtils::GetCurrentSeverTime()) / kDay);
}

std::vector<Ref<Ovren::GDS::ActTask>> ActivityModel::GetActTaskType(int Type) {
    std::vector<Ref<Ovren::GDS::ActTask>> rows;
    for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict())
        if (row->GetActId() == Type) rows.push_back(row);
    return rows;
}

void ActivityModel::RequstActivityInfo(int activityId) {
    FetchFromServer<Msg::ActivityInfo>(Msg::GetActivityInfo{.id = activityId}, [](const Activity& answer) {
        OvrenEventManager::SendMessage(EventName::Init_ActivityInfo, answer);
    });
}

// ---- Stages and ranks of contests

std::vector<LoopStageEntity> ActivityModel::GetActivityTaskDetails(int stage, const Ref<Msg::LoopTask>& task,
                                                                   const Handle<UIMaskManager>& maskManager) {
    if (maskManager) maskManager->ClearAllClickArea();
    if (allTaskDetailDatas.IsEmpty())
        allTaskDetailDatas.Sort(ActivityTaskDetailManager::Instance()->GetAllDataDict(),
                                &Ovren::GDS::ActivityTaskDetail::GetTaskId);
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    std::vector<LoopStageEntity> marks;
    for (const auto& row : allTaskDetailDatas.Of(stage))
        if (level > 0 && row->GetUserLevel() == level) marks.push_back({maskManager, task, row});
    return marks;
}

ActivityRewards::Items ActivityModel::RewardsOf(const RankRow& prize) {
    if (!prize) return {};
    return ItemInfoEntity::OfPairs(
        RewardRules::ItemsFor(prize->GetAwards(), Model<BuildingInfoModel>()->GetShipLevel()));
}

ActivityRewards::Items ActivityModel::GetLoopActivityRewards(int groupId) {
    ActivityRewards::Items items;
    for (const auto& [id, row] : ActivityTaskRankManager::Instance()->GetAllDataDict())
        if (row->GetGroupId() == groupId && row->GetTaskId() == 0 && row->GetStartRank() == 1)
            std::ranges::copy(RewardsOf(row), std::back_inserter(items));
    return items;
}

const std::vector<ActivityModel::RankRow>& ActivityModel::GetTaskRewardsForRank(int activityId, int taskId) {
    if (loopTaskRankDict.empty())
        for (const auto& [id, row] : ActivityTaskRankManager::Instance()->GetAllDataDict())
            loopTaskRankDict[{row->GetGroupId(), row->GetTaskId()}].push_back(row);
    return loopTaskRankDict[{activityId, taskId}];
}

ActivityModel::RankRow ActivityModel::GetTaskRewardsForRank(int activityId, int taskId, int rank) {
    for (const auto& row : GetTaskRewardsForRank(activityId, taskId))
        if (row->GetStartRank() <= rank && rank <= row->GetEndRank()) return row;
    return nullptr;
}

// ---- The calendar

void ActivityModel::GetActivityDateList() {
    const auto take = [this](const Ref<Msg::ActivityDateList>& answer) {
        ReceiveUpdateActivityDateListInfo({.activitys = HandleEndTime(answer->activitys)});
    };
    FetchFromServer<Msg::ActivityDateList>(Msg::GetActivityDateList{}, {this, take},
                                           /*isBlock=*/false);
}

void ActivityModel::ReceiveUpdateActivityDateListInfo(const Msg::ActivityDateList& message) {
    activityDateInfo = message.activitys;
    OvrenEventManager::SendMessage(EventName::AcitvityDateUpdate);
}

ActivityModel::Dates ActivityModel::HandleEndTime(Dates list) {
    for (const auto& date : list)
        if (const DateTime end = OvrenUtils::GetDataTime(date->endTime);
            end.hour == 0 && end.minute == 0 && end.second <= kAroundMidnight)
            date->endTime -= end.second + 1;
    return list;
}

ActivityModel::Dates ActivityModel::GetActivityDateListOrder() const {
    Dates dates = activityDateInfo;
    std::ranges::stable_sort(dates, {},
                             [](const auto& date) { return std::tuple(date->sort, date->startTime, date->id); });
    return dates;
}

std::string ActivityModel::GetActivityDateTitle(const Msg::ActivityDateInfo& info) {
    const auto row = ActivityCenterManager::Instance()->GetDataByID(info.id);
    return info.title.empty() && row ? Word(row->GetActivityTitle())
                                     : LocalizationMgr::FixGMTString(nullptr, info.title);
}

std::string ActivityModel::GetActivityDateDesc(const Msg::ActivityDateInfo& info, const Handle<Text>& text) {
    const auto row = ActivityCenterManager::Instance()->GetDataByID(info.id);
    return info.describe.empty() && row ? Word(row->GetActivityDesc())
                                        : LocalizationMgr::FixGMTString(text, info.describe);
}

// ---- The way to the place where an item drops

void ActivityModel::OnGetDropItem(const Ref<Msg::ActDropData>& dropData) {
    if (!dropData) return;
    const auto guide = OvrenTaskManager::Instance();
    if (!dropData->collectVal.empty())
        guide->StarGuideTask({dropData->collectVal[0]}, TaskKindId::Gather, 0);
    else if (!dropData->buildVal.empty())
        guide->StarGuideTask({Model<ResourceModel>()->GetMaxResProductionBlockId(dropData->buildVal)},
                             TaskKindId::FindInMines, 0);
    else if (!dropData->monsterIds.empty())
        guide->StarGuideTask({GetMaxMonster(dropData->monsterIds)}, TaskKindId::BeatMonsters, 0);
    else if (!dropData->bossIds.empty())
        guide->StarGuideTask({GetMinBoss(dropData->bossIds)}, TaskKindId::BeatBosses, 0);
}

int ActivityModel::GetMaxMonster(const std::vector<int32_t>& monsterId) {
    const int cap =
        std::min(Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv, WorldDataManager::Instance()->MonsterServerLev);
    std::optional<int> highest;
    for (const int id : monsterId)
        if (const auto row = MonsterManager::Instance()->GetDataByID(id); row && row->GetRank() < cap)
            highest = std::max(highest.value_or(row->GetRank()), row->GetRank());
    return highest.value_or(cap);
}

int ActivityModel::GetMinBoss(const std::vector<int32_t>& bossId) {
    std::optional<int> lowest;
    for (const int id : bossId)
        if (const auto row = BossManager::Instance()->GetDataByID(id))
            lowest = std::min(lowest.value_or(row->GetRank()), row->GetRank());
    return lowest.value_or(1);
}
