#pragma once
#include "events/tasks/TaskCell.h"

struct DailyTaskEntity;

// A cell that shows a task of the day, with the points that it brings.
class DailyTaskItem : public TaskCell {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<DailyTaskEntity>
    void ClickGoBtn();
    void ClickRewardBtn();
    static int DooberCount(int points);  // number of icons that fly for these points

private:
    BOUND(DailyTaskItem)
    void CreateDoober() const;

    Handle<Text> score;
    Handle<SceneObject> icon_activity;
    Ref<DailyTaskEntity> entity;
};
