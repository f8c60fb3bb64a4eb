#pragma once
#include "ui/windows/BaseUI.h"

// The window that selects equipment for dismantling by level and quality.
class QuickSelectMaterialUIInfo : public BaseUI {
public:
    void InitUIData(const Values&) override { OnQuickSelect(); }
    void OnQuickSelect();   // switches all toggles on, or off if all are on
    void CheckAllSelect();  // updates the text of the button that selects all, because a toggle has changed
    void OnSure();

private:
    BOUND(QuickSelectMaterialUIInfo)
    std::vector<Handle<Toggle>> levs, qualitys;
    Handle<Text> selectText;
    bool IsAllSelect = false;
};
