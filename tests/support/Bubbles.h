#pragma once
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/device/Screen.h"
#include "tests/support/Playthrough.h"

// Drags the bubble over a building into the middle of the screen, and taps it.
inline void TapBubble(Playthrough& game, int block) {
    const auto icon = [=] { return CityManager::FindBuilding(block)->buildingTips->Owner().Find("tips"); };
    for (int drags = 0; drags < 3; ++drags) {
        const Vector2 way = Screen::Size() / 2.0f - icon()->Rect()->LocalToScreen({0, 0});
        if (glm::length(way) > Screen::Size().y / 8) game.DragView(way);
    }
    game.Tap(icon());
}
