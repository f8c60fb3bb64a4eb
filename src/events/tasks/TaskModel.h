#pragma once
#include "net/BaseModel.h"
#include "rules/TaskGoal.h"

struct ItemInfoEntity;
namespace Ovren::GDS {
class BuildingLevel;
class DailyTask;
class DailyTaskBox;
class MainTask;
class PlotTask;
}  // namespace Ovren::GDS

// A daily task, and the player's progress.
struct DailyTaskEntity {
    int val = 0, state = 0;
    Ref<Ovren::GDS::DailyTask> dailyTask;

    bool IsFight() const;  // returns whether this is the fight of the day, the first task in the day's list
};

// The task that the main screen shows.
struct CityTaskTipsEntity {
    int taskId = 0;
    int plotId = -1;  // the chapter to which the task belongs; -1 if it isn't a task of the story
    int state = 0;
    bool chapterRewardFlag = false;  // whether all tasks of the chapter are done, and the chapter's own reward waits
    int value = 0;                   // the player's progress, for example 5 of 30 expeditions
    // Server time at which the player can go on with the task; 0 if that is now, or isn't known.
    int64_t waitsUntil = 0;
    Ref<DailyTaskEntity> ofToday = {};  // the daily task, if the main screen shows one; then there is no taskId
};

// The player's tasks and their rewards. The server keeps them: a claim changes nothing here; only the next push does.
class TaskModel : public BaseModel {
public:
    using Task = Ref<Msg::TaskInfo>;
    using Rewards = std::vector<Ref<ItemInfoEntity>>;
    using Action = Delegate<void()>;
    enum class List : int32_t { Main = 1, Story = 2 };

    // ---- The main task and the side tasks. In all lists, tasks that can be claimed come first.

    // Returns the current main task; nothing if there is none.
    const Task& GetMainTaskData() const { return mainTaskInfo; }
    const std::vector<Task>& GetBranchListDatas() const { return branchList; }
    // Returns the task that alone holds up the chapter of the story, if it asks for a building; otherwise nothing. In
    // the chapters of the first days, returns nothing, because their buildings take only minutes or hours.
    Task FindLastWork() const;
    std::optional<CityTaskTipsEntity> GetCityTaskTips() const;
    // Remembers that the main screen leads to this task. So missions and other tasks can take turns there.
    void CountStep(const Ovren::GDS::MainTask& task);
    // Chooses the goal for today, and returns its text, with up to two further goals; empty if there is none. It is the
    // task for the main screen if the player can complete that today, otherwise the fight of the day. The main screen
    // shows it until it is done.
    std::string DescribeNextGoal();
    // Returns a text with a goal for the next days: the last fight against the enemy who is back this week, if it isn't
    // open yet, otherwise the story's chapter. Empty in the first days.
    std::string DescribeGoalOfWeek() const;
    // Returns a text that names this mission for the fight of the day.
    static std::string DescribeFight(const Ovren::GDS::DailyTask& fight, int mission);
    // Returns whether the open task demands a victory with the hero of the second day, and this is the first day.
    static bool IsHeroAwaited(const Msg::TaskInfo& task);
    // Returns whether the hero of the second day is about to join, or has joined and not yet won a battle. Players who
    // never take the hero along are left in peace once the main ship has grown.
    bool IsDebutOpen() const;
    // Returns whether the first evening's last chapter has begun, and Nerin hasn't said good night yet. The main screen
    // then offers only the story and work for the night.
    bool IsEveningOver() const;
    // If the task asks for a fight on the map and no further march can leave, returns the march that fights already.
    static Ref<Msg::MarchRecord> FindFightUnderWay(int taskId);
    // If the building needs another one first, and builders can begin with that now, returns the other one's next
    // level.
    static Ref<Ovren::GDS::BuildingLevel> FindWorkBefore(int buildingType);
    // Returns whether the task waits for work that the player's speed-ups should finish now. On the first day, they are
    // saved after the story's last mission.
    static bool CanSpeedUp(int taskId);
    void GetMainTaskReward(int taskId, List list, const Action& action = {});  // claims the task's reward and shows it
    // Returns whether a main, side, story or daily task is done and its reward still waits. Tasks of different kinds
    // may have the same id, so `goal` is compared, too.
    bool IsTaskDone(int taskId, const TaskGoal& goal) const;

    // ---- The daily tasks, their points, and the chests that the points open

    const std::vector<Ref<DailyTaskEntity>>& GetDailyTaskDatas() const { return dailyTaskList; }
    int GetCurrentScore() const { return currentScore; }
    int64_t GetRefreshTime() const { return nextRefreshTime; }  // server time at which the daily tasks are replaced
    // Number of daily chests emptied today.
    int GetRewardCount() const { return static_cast<int>(getRewardIds.size()); }
    bool IsGetRewardsForId(int boxId) const;  // returns whether the chest has been emptied today
    int CountRewardsOfDay() const;            // returns the number of daily tasks and chests that can be claimed
    // Claims all completed daily tasks, then all chests that their points open, and shows the rewards in one popup.
    void ClaimDay();

    // ---- The story, chapter by chapter (TaskModelStory.cpp)

    enum class ChapterState : int32_t { Rewarded = -1, Running = 0, Done = 1 };
    const std::vector<Task>& GetStoryTaskList() const { return storyTaskList; }
    int GetCurrentChapter() const { return currentChapter; }  // number of the chapter; 0 before the first one
    ChapterState IsGetRewardsStatus() const;
    // Returns whether the player can claim the chapter's reward now; those of its tasks have to be claimed first.
    bool CanClaimChapter() const;
    bool IsAllStoryTaskDone() const;                  // returns whether the player has taken the last chapter's reward
    bool IsLevelOpen() const { return isLevelOpen; }  // returns whether the main screen announces a new chapter
    void SetLevelOpen(bool isOpen) { isLevelOpen = isOpen; }
    // Returns whether the chapter has an opening dialogue that the player hasn't seen.
    bool IsOpeningDialogueDue() const;
    void MarkOpeningShown();
    void OpenStorTask();
    void StartGuideType();  // starts the guides of completed tasks, or queues them
    // Takes the chapter's reward, then shows the chapter's end and the beginning of the next one. After the last
    // chapter, calls `action` instead.
    void GetChapterReward(int curChapter, const Action& action = {});

    // ---- Marks for rewards that can be claimed

    // Returns the number of main, side and daily tasks whose reward waits, plus the day's chests that can be opened.
    // Tasks of the story don't count.
    int GetTaskRedTip() const;
    bool IsMainTaskUngetRewards() const;
    bool IsDailyTaskUngetRewards() const;
    bool IsStoryTaskCanGetRewards() const;

    // ---- The gifts for the main ship's levels that the player has taken

    bool CheckGrowthRedPoint() const;  // returns whether any gift for the main ship's level can be taken
    // Returns whether this gift can be taken; its id is the level of the main ship that it needs.
    bool CheckGrowthRedPointById(int id) const;
    // Claims the gift for this level of the main ship, then sends EventName::ShipGrowthGetReward.
    void GetShipGrowthReward(int id);

    // ---- Texts and rewards of tasks

    // Returns the parameters that the text of a task's goal needs.
    static Values GetTaskDesc(const std::vector<int32_t>& targetParameter, int taskTypeId);
    static std::string GetTaskDesc(const TaskGoal& goal, const std::string& text);
    // Returns the text without its second line, which is a joke in many tasks.
    static std::string GetTaskWithoutJoke(const TaskGoal& goal, const std::string& text);
    static Ref<Sprite> GetTaskIcon(int taskTypeId);
    // Returns the icon of an enemy if the goal is to win a certain mission; otherwise nothing.
    static Ref<Sprite> GetEnemyIcon(const TaskGoal& goal);
    // Converts rewards from the form in which the tables of tasks list them: [kind, id, count].
    static Rewards GetRewards(const std::vector<std::vector<int32_t>>& shown);
    static Rewards GetRewards(const Ovren::GDS::DailyTaskBox& box);

    void InitAddServerMsgHandler() override;

private:
    void ReceiveMainTaskData(const Msg::MainTasks& push);
    void ReceiveDailyTaskDatas(const Msg::DailyTasks& push);
    void ReceiveStoryTaskDatas(const Msg::StoryTasks& push);
    void ReceiveShipGrowthGotDatas(const Msg::GrowthRoadInfo& push);
    int CountFullBoxes() const;

    bool StarTaskDialog() const;
    void OpenStory();
    static void OpenEndStory(const Ref<Ovren::GDS::PlotTask>& chapter, const Action& action);
    // Opens the chapter that follows `chapter`, if it has begun and the main screen exists. Returns false only if
    // `chapter` is the last one.
    static bool OpenStoryLimit(int chapter);
    void SortStory();
    void KeepAnnouncement();
    Ref<Ovren::GDS::MainTask> FindClaimWith(const Ovren::GDS::MainTask& row, bool isStory) const;
    void Claim(int taskId, List list, const Action& action, const Rewards& earlier, bool isStory);

    Task mainTaskInfo;
    std::vector<Task> branchList, storyTaskList;
    std::optional<CityTaskTipsEntity> FindFirstHunt() const;
    std::optional<CityTaskTipsEntity> FindPlan() const;
    std::optional<CityTaskTipsEntity> FindStoryStep(const Task& finale) const;
    std::optional<CityTaskTipsEntity> FindSideStep(const Task& finale) const;
    CityTaskTipsEntity OfStory(const Task& task) const;
    static CityTaskTipsEntity BesideStory(const Task& task);
    Task FindFinaleAhead() const;
    Task FindMissionBefore(int storyTask) const;
    Task FindSlowWork() const;
    Task FindSideWork() const;
    Ref<DailyTaskEntity> FindFight() const;
    Ref<DailyTaskEntity> FindPastime() const;
    std::optional<CityTaskTipsEntity> FindLateMission() const;

    int plannedTask_ = 0;  // id of the task that the greeting has named as today's goal; 0 if it was another one
    bool isFightPlanned_ = false;  // whether the greeting has named the fight of the day
    int stepsSinceMission_ = 0;    // number of times that the main screen has led to other tasks since the last mission
    std::set<int> guidedTasks_;    // ids of completed tasks whose guide has started or waits to start, since the login
    std::vector<Ref<DailyTaskEntity>> dailyTaskList;
    int currentScore = 0;
    std::vector<int32_t> getRewardIds;  // ids of the daily tasks' chests that the player has emptied today
    int64_t nextRefreshTime = 0;
    int currentChapter = 0;
    bool getChapterReward = false, isLevelOpen = false;
    std::vector<int32_t> ShipGrowthGotIDs;
};
