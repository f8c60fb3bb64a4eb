#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Chooses pieces to be taken apart by their levels and qualities.
class QuickSelectMaterialUIInfo : public BaseUI {
public:
    void InitUIData(const Values&) override { OnQuickSelect(); }
    void OnQuickSelect();   // all of them, or none
    void CheckAllSelect();  // a toggle has changed
    void OnSure();

private:
    BOUND(QuickSelectMaterialUIInfo)
    std::vector<Handle<Toggle>> levs, qualitys;
    Handle<Text> selectText;
    bool IsAllSelect = false;
};
