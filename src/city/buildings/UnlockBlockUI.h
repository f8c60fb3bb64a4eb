#pragma once
#include "gds/UnlockTable.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Text;
}

// What it costs to open an area of the plain.
class UnlockBlockUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [a block of the area]
    void OnResume() override;
    void ClickButton();

private:
    BOUND(UnlockBlockUI)
    void InitData();

    Handle<Text> plotCount;
    std::vector<Handle<BaseItemData>> li_cost;
    Ref<Ovren::GDS::UnlockTable> unlockTable;
    int missingType_ = 0;  // a resource of which there is too little; 0: none
};
