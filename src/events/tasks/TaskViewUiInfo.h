#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

// An earlier window of tasks, followed by its cells. It only switches between its tabs; the game shows TaskUI instead.
class TaskViewUiInfo : public BaseUI {
public:
    static constexpr std::string_view kCellTemplates[] = {"MissionBar_Cell", "MainStoryBar_Cell", "SubStoryBar_Cell"};
    void InitUIData(const Values& parameters) override;  // `parameters`: [tab, counted from 1]

private:
    BOUND(TaskViewUiInfo)
    std::vector<Handle<Toggle>> toggles;
};

// A widget that shows a reward of a task: its picture and its count. Hidden if the count is 0.
class TaskRewardItem : public Component {
public:
    void Init(const Ref<Sprite>& sprite, int number);
    void Hide();

private:
    BOUND(TaskRewardItem)
    Handle<Image> icon;
    Handle<Text> count;
};

// A list cell of TaskViewUiInfo. It ignores its value, and shows the texts that its XML template contains.
class MainTaskItemInfo : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}

private:
    BOUND(MainTaskItemInfo)
    Handle<Slider> taskSlider;
    Handle<Text> taskName;
    std::vector<Handle<TaskRewardItem>> rewards;
};
