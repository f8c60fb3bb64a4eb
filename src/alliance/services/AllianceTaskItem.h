#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIMaskManager.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Places a mark at value / whole of its parent's width.
void PlaceOnTrack(SceneObject& mark, int value, int whole);

// A cell that shows a task of the alliance, with its goal and the reward that the player can take for it.
class AllianceTaskBox : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: an AllianceModel::Task
    void OnClickItem();  // takes the task's reward; if it can't be taken, shows what it is

    // Finds elements that still get taps while the tips with the reward are open; may be empty.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(AllianceTaskBox)
    void ClickShowTips();
    Handle<Text> txt;
    // Mark of a taken reward; glow of a reward that can be taken; effect for the moment when it is taken.
    Handle<SceneObject> comp, ef_idle, ef_open;
    bool lastState = true;  // whether the cell has last shown the reward as taken
    AllianceModel::Task task;
};

// A cell that shows a group of tasks with a progress bar through its goals.
class AllianceTaskItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: the number of a group
    void Jump();                                             // leads to the place where the task can be done

private:
    BOUND(AllianceTaskItem)
    Handle<Image> taskImg;
    Handle<Text> taskName, progressText;
    Handle<Slider> progress;
    Handle<SceneObject> track, goBtn, doneText;
    OvrenUtils::Cells li_box;
    AllianceModel::Task task;  // the first task of the group that the cell shows
};
