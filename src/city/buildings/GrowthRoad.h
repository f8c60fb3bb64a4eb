#pragma once
#include "gds/WarshipGrowthReward.h"

// The steps of the main ship's growth, and the gift at each of them.
class GrowthRoad {
public:
    using Step = Ref<Ovren::GDS::WarshipGrowthReward>;

    enum class State { ToCome, Waiting, Taken };  // state of the step's gift
    static State StateOf(const Ovren::GDS::WarshipGrowthReward& step);
};
