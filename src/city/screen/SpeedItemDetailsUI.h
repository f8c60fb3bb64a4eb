#pragma once
#include "ui/windows/BaseUI.h"

class UIMaskManager;

// Lists the items that would be used together for a need.
class SpeedItemDetailsUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [need, list that offers the items]

private:
    BOUND(SpeedItemDetailsUI)
    Handle<SceneObject> content;
    Handle<UIMaskManager> maskManager;
};
