#pragma once
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "tests/support/Playthrough.h"

// Leads the camera to a building, and taps the bubble over it.
inline void TapBubble(Playthrough& game, int block) {
    game.TapPlot(block);
    CityManager::GetInstance()->GetFanPopup()->Hide(false);  // the popup would cover the bubble
    game.Wait(1);
    const auto icon = CityManager::FindBuilding(block)->buildingTips->Owner().Children().front();
    game.Tap(Vector2(icon->Position()));
}
