#pragma once
#include "city/screen/QuickUseWindow.h"

class ItemInfoDataCell;

// Lists the items that would be used together for a need.
class SpeedItemDetailsUI : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // [need, list that offers the items]

private:
    BOUND(SpeedItemDetailsUI)
    void Refresh() override {}
    std::vector<Handle<ItemInfoDataCell>> items;
};
