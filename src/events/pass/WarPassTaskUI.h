#pragma once
#include "gds/WarPassTask.h"
#include "ui/widgets/BaseItemData.h"

// A task of the pass, or a placeholder for all tasks that a later week brings.
struct WarPassTaskItem {
    bool locked = false;
    Ref<Msg::WarPassTask> task;
    // Only set for a placeholder: days until its tasks are unlocked, and their number.
    int locdedDay = 0, count = 0;
};

// A list cell that shows a task of the pass. Its value is a Ref<WarPassTaskItem>.
class WarPassTaskUI : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickGoBtn();

private:
    BOUND(WarPassTaskUI)
    Handle<SceneObject> unlock, locked;
    Handle<Text> taskName, taskProgress, TaskHonor, lockedTime;
    Handle<Image> taskIco;
    Ref<Ovren::GDS::WarPassTask> task;
};
