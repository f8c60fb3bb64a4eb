#pragma once
#include "rules/TaskGoal.h"
#include "ui/widgets/BaseItemData.h"

// A task in a list: its goal, the player's progress, and a button that leads the player to the task or claims the
// reward.
class TaskCell : public BaseItemData {
protected:
    struct Progress {
        int value, state;
    };
    void ShowTask(const TaskGoal& task, const std::string& text, const std::string& picture, Progress reached);
    virtual void ShowProgress(Progress reached, int amount);
    void ShowEff();  // lets the cell shine for a moment

    Handle<Text> progress;
    Handle<SceneObject> goBtn;

private:
    BOUND(TaskCell)
    void CloseEff();

    Handle<Image> icon;
    Handle<Text> taskName;
    Handle<Slider> progressBar;
    Handle<SceneObject> rewardBtn, doneTxt, eff;
    Handle<SceneObject> claimable;  // warm ground while the reward can be claimed; only rows of lists have it
};
