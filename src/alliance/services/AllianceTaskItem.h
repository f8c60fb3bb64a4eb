#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A task of the alliance: its goal, and the reward that the player can take for it.
class AllianceTaskBox : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // an AllianceModel::Task
    void OnClickItem();                                      // takes the reward, or tells what it will be

private:
    BOUND(AllianceTaskBox)
    Handle<Text> txt;
    Handle<SceneObject> comp, ef_idle;  // taken; can be taken
    AllianceModel::Task task;
};

// A group of tasks, with its progress on the way from goal to goal.
class AllianceTaskItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // AllianceModel::Tasks

private:
    BOUND(AllianceTaskItem)
    Handle<Image> taskImg;
    Handle<Text> taskName, progressText;
    Handle<Slider> progress;
    std::vector<Handle<AllianceTaskBox>> li_box;
};
