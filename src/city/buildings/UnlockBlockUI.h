#pragma once
#include "gds/UnlockTable.h"
#include "ui/windows/BaseUI.h"

// The window in which the player pays to open an area of the plain.
class UnlockBlockUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of a block of the area]
    void OnResume() override;
    void ClickButton();

private:
    BOUND(UnlockBlockUI)
    void InitData();

    Handle<Text> plotCount;
    std::vector<Handle<SceneObject>> resGos;  // costs, one element for each resource
    std::vector<Handle<Text>> resNums;
    Ref<Ovren::GDS::UnlockTable> unlockTable;
    bool isEnough = true;
    int Type = 0;  // type of the missing resource; if several are missing, the last one
};
