#pragma once
#include "ui/windows/BaseUI.h"

class UIMaskManager;

// The window that lists the items which a single tap would use together, for example to speed up a job.
class SpeedItemDetailsUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [needed amount, id of a row of ItemQuickUse]

private:
    BOUND(SpeedItemDetailsUI)
    Handle<SceneObject> content;
    Handle<UIMaskManager> maskManager;
};
