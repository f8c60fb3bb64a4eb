#pragma once
#include "gds/WarPassTask.h"
#include "ui/widgets/BaseItemData.h"

// A task of the pass, or a placeholder for a task that a later week brings.
struct WarPassTaskItem {
    bool locked = false;
    Ref<Msg::WarPassTask> task;
    int locdedDay = 0;  // days until the task is unlocked; only set for a placeholder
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
