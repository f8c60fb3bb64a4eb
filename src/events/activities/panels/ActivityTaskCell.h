#pragma once
#include "events/activities/ActivityEntities.h"
#include "events/activities/ActivityRewards.h"
#include "rules/TaskGoal.h"
#include "ui/widgets/BaseItemData.h"

// A task of an activity: its goal, the player's progress, its rewards, and the button for the next step.
class ActivityTaskCell : public BaseItemData {
public:
    void ScrollCellIndex(int index) override;

protected:
    void Show(const ActivityCellEntity& entity, const TaskGoal& wanted, const std::string& textKey,
              ActivityRewards::Items rewards);
    void TakeReward();
    void GoToTask();
    // Returns whether the player's actions still count for the task.
    virtual bool CanAdvance(const Msg::ActivityInfo& /*activity*/) const { return true; }

private:
    BOUND(ActivityTaskCell)
    void UpdateProcess();

    Handle<Image> icon;
    Handle<Text> actName, RateProgress;
    Handle<Slider> progressBar;
    Handle<SceneObject> GO, GetReward, Finish;
    Handle<SceneObject> claimable;     // warm ground while the reward can be claimed
    Handle<SceneObject> ActivityTask;  // parent of the cells that show the task's rewards
    OvrenUtils::Cells ItemCells;
    ActivityCellEntity Entity;
    std::optional<TaskGoal> goal;
    ActivityRewards::Items entitys;
};

// A list cell that shows a task from the table ActTask. Its value is an ActivityCellEntity.
class ActivityType2InfoCell : public ActivityTaskCell {
public:
    void ChangeData(int index, const Value& item) override;
    void GetActivityRewards();
    void OpenGoBtn();

private:
    BOUND(ActivityType2InfoCell)
};

// A list cell that shows a task whose goal and rewards the server sends. Its value is an ActivityCellEntity.
class ActivityType13InfoCell : public ActivityTaskCell {
public:
    void ChangeData(int index, const Value& item) override;
    void GetActivityRewards();
    void OpenGoBtn();

private:
    BOUND(ActivityType13InfoCell)
};

// A list cell that shows a task of the first week, which may bring boxes. Its value is a SevenDayCellEntity.
class SevenDayActivityCell : public ActivityTaskCell {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickFinishBtn();
    void ClickGoBtn();

private:
    BOUND(SevenDayActivityCell)
    bool CanAdvance(const Msg::ActivityInfo& activity) const override;
};
