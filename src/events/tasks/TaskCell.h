#pragma once
#include <optional>

#include "rules/TaskGoal.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A task in a list: what it asks for, how far the player is, and the way there or the reward.
class TaskCell : public BaseItemData {
public:
    void ClickGoBtn();  // leads to where it is done

protected:
    struct Progress {
        int value, state;
    };
    void ShowTask(const TaskGoal& task, const std::string& text, const std::string& picture, Progress reached);

private:
    BOUND(TaskCell)
    Handle<Image> icon;
    Handle<Text> taskName, progress;
    Handle<Slider> progressBar;
    Handle<SceneObject> goBtn, rewardBtn, doneTxt;
    std::shared_ptr<TaskGoal> goal_;
};
