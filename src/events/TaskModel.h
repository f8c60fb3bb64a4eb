#pragma once
#include <optional>
#include <string>

#include "app/ServerRecords.h"
#include "gds/MainTask.h"

// The task that the main screen shows.
struct CityTaskTipsEntity {
    int taskId = 0;
    int plotId = -1;  // the chapter of the story that it belongs to; -1: none
    int state = 0;
    bool chapterRewardFlag = false;  // all of the chapter is done, and its own reward waits
};

// What there is to do, and what it brings.
class TaskModel : public RecordsModel<Msg::MainTasks, Msg::DailyTasks, Msg::StoryTasks, Msg::GrowthRoadInfo> {
public:
    enum State { kRunning = 1, kDone = 2 };  // done: its reward waits

    std::optional<CityTaskTipsEntity> GetCityTaskTips() const;
    static std::string GetTaskDesc(const Ovren::GDS::MainTask& task);
    int GetTaskRedTip() const;  // rewards that wait

    bool IsStoryTaskCanGetRewards() const;
    bool IsAllStoryTaskDone() const;  // also while no story is told

    // Takes a reward and shows it.
    void GetMainTaskReward(const CityTaskTipsEntity& task);
    void GetChapterReward();

protected:
    void Remind() override;

private:
    Ref<Msg::TaskInfo> FindStoryTask() const;
    Ref<Msg::TaskInfo> FindMainTask() const;
};
