#pragma once
#include "gds/WarshipGrowthReward.h"

// The steps of the main ship's growth, and the gift at each of them.
class GrowthRoad {
public:
    using Step = Ref<Ovren::GDS::WarshipGrowthReward>;

    enum class State { ToCome, Waiting, Taken };  // the gift can't be taken yet, can be taken, or has been taken
    static State StateOf(const Ovren::GDS::WarshipGrowthReward& step);
    static bool IsOver();  // returns whether all gifts have been taken
};
