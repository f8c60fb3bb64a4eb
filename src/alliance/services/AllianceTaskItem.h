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

// Puts a mark at this part of its parent's width.
void PlaceOnTrack(SceneObject& mark, int value, int whole);

// A task of the alliance: its goal, and the reward that the player can take for it.
class AllianceTaskBox : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // an AllianceModel::Task
    void OnClickItem();                                      // takes the reward, or tells what it will be

    UIMaskManager::OvrenUiClickEvent MaskClickEvent;  // for its tips; may be nothing

private:
    BOUND(AllianceTaskBox)
    void ClickShowTips();
    Handle<Text> txt;
    Handle<SceneObject> comp, ef_idle, ef_open;  // taken; can be taken; just taken
    bool lastState = true;                       // it was shown as taken
    AllianceModel::Task task;
};

// A group of tasks, with its progress on the way from goal to goal.
class AllianceTaskItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // the number of a group
    void Jump();                                             // to where it can be done

private:
    BOUND(AllianceTaskItem)
    Handle<Image> taskImg;
    Handle<Text> taskName, progressText;
    Handle<Slider> progress;
    Handle<SceneObject> track, goBtn, doneText;
    OvrenUtils::Cells li_box;
    AllianceModel::Task task;  // the first one
};
