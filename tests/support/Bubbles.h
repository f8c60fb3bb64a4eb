#pragma once
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "tests/support/Playthrough.h"

// Leads the camera to a building, and taps the bubble over it.
inline void TapBubble(Playthrough& game, int block) {
    game.TapPlot(block);
    game.DragView({0, -80});  // the ring menu goes
    game.Wait(1);
    game.Tap(CityManager::FindBuilding(block)->buildingTips->Owner().Find("tips"));
}
