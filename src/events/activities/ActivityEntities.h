#pragma once
#include "gds/ActivityTaskDetail.h"
#include "gds/GrowthFund.h"
#include "ui/windows/UIMaskManager.h"

// Each of these two structs describes the cell of a task: ActivityCellEntity in the panel of an activity,
// SevenDayCellEntity in the panel of the first week.

struct ActivityCellEntity {
    Handle<UIMaskManager> maskManager;
    Ref<Msg::TaskInfo> taskInfo;
    Ref<Msg::ActivityInfo> activityInfo;
};

struct SevenDayCellEntity {
    Handle<UIMaskManager> maskManager;
    Ref<Msg::TaskInfo> taskInfo;
    Ref<Msg::ActivityInfo> actInfo;
    Vector3 boxPosition{0};  // place to which the boxes from a task's reward fly
};

// A tab in the panel of the first week, for one group of a day's tasks.
struct SevenGroupEntity {
    int groupId = 0;
    std::string key;  // language key of the tab's name
};

// A score to reach in a stage of a contest.
struct LoopStageEntity {
    Handle<UIMaskManager> maskManager;
    Ref<Msg::LoopTask> loopTask;
    Ref<Ovren::GDS::ActivityTaskDetail> taskDetail;
};

// A row in the list of a contest's past rankings: a rank or, if `title` is set, the heading of a season.
struct ActivityHistoryRankEntity {
    Ref<Msg::RankInfo> rankInfo;
    std::string title;
};

enum class FundState : int32_t {
    FundState_0 = 0,  // the player hasn't bought the growth fund
    FundState_1 = 1,  // the fund is bought, and the diamonds of this step are still to be taken
    FundState_2 = 2,  // the diamonds of this step have been taken
};

// A step of the growth fund: it pays diamonds at a level of the main ship.
struct FundItem {
    Ref<Ovren::GDS::GrowthFund> fundData;
    FundState state = FundState::FundState_0;
    int lev = 0;  // required level of the main ship
    int id = 0;
};
