#pragma once
#include "hero/roster/combos/HeroComboItems.h"
#include "ui/windows/BaseUI.h"

// The window with the combo that a team forms, and its effects.
class HeroComboForceUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [the ids of the team's heroes]

private:
    BOUND(HeroComboForceUI)
    Handle<Text> label_name, label_desc;
    std::vector<Handle<HeroComboForceItem>> li_item;
};
