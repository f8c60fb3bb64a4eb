#pragma once
#include "ui/windows/InfoUiBase.h"

class BaseItemData;

// The page of the teams that a hero belongs to.
class HeroComboSingleUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]

private:
    BOUND(HeroComboSingleUI)
    std::vector<Handle<BaseItemData>> li_cell;
};
