#pragma once
#include "gds/WarshipGrowthReward.h"

// A widget that shows a feature that a level of the main ship unlocks.
class ShipGrowthDetailItem : public Component {
public:
    void Init(const Ovren::GDS::WarshipGrowthReward& step, size_t line);

private:
    BOUND(ShipGrowthDetailItem)
    Handle<Image> icon;
    Handle<Text> title, desc;
};
