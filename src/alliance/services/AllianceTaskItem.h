#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIMaskManager.h"

// Moves a mark to the share `value` / `whole` of its parent's width.
void PlaceOnTrack(SceneObject& mark, int value, int whole);

// A cell that shows a task of the alliance, with its goal and the reward that the player can take for it.
class AllianceTaskBox : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an AllianceModel::Task
    void OnClickItem();  // takes the task's reward; if it can't be taken, shows what it is

    // Called for a tap while the tips with the reward are open: returns the control below them that reacts
    // nevertheless. May be empty.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(AllianceTaskBox)
    void ClickShowTips();
    Handle<Text> txt;
    // Mark of a taken reward; glow of a reward that can be taken; effect for the moment when it is taken.
    Handle<SceneObject> comp, ef_idle, ef_open;
    // Whether the cell last showed the reward as taken; a change from false to true plays ef_open.
    bool lastState = true;
    AllianceModel::Task task;
};

// A cell that shows a group of tasks with a progress bar through its goals.
class AllianceTaskItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows the group of tasks with this number
    void Jump();                                             // leads to the place where the task can be done

private:
    BOUND(AllianceTaskItem)
    Handle<Image> taskImg;
    Handle<Text> taskName, progressText;
    Handle<Text> ownPart;  // marks the goal of the week, and says what the player has done for it
    Handle<Slider> progress;
    Handle<SceneObject> track, goBtn, doneText;
    OvrenUtils::Cells li_box;
    AllianceModel::Task task;  // the first task of the group that the cell shows
};
