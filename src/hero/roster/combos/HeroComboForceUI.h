#pragma once
#include "hero/roster/combos/HeroComboItems.h"
#include "ui/windows/BaseUI.h"

// The combo that a team forms, and what it gains by it.
class HeroComboForceUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [the ids of its heroes]

private:
    BOUND(HeroComboForceUI)
    Handle<Text> label_name, label_desc;
    std::vector<Handle<HeroComboForceItem>> li_item;
};
