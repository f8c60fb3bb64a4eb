#pragma once
#include "gds/LibiaryTech.h"
#include "tests/support/MarchPlayer.h"

// Ways to the windows with buttons that spend something, for tables of such buttons.

// Taps a building, then a button of its ring, unless the tap has opened the window already.
inline auto Visit(int plot, const char* action, std::string_view window) {
    return [=](Playthrough& game) {
        game.TapPlot(plot);
        if (game.TopWindow() != window) game.Tap(action);
        game.WaitForWindow(window);
    };
}

inline auto OpenResearch(int technology) {
    return [=](Playthrough& game) {
        UIManager::OpenMenuUI(UIName::UI_TechResearch_win, {LibiaryTechManager::Instance()->GetDataByID(technology)});
        game.WaitForWindow(UIName::UI_TechResearch_win);
    };
}

// The player needs an army.
inline void OpenMarchSpeedUp(Playthrough& game) {
    MarchPlayer player(game);
    OnTheMap::FlyOut(game);
    player.FitOutHunt();
    player.Send();
    game.Tap("marchAction0");
    game.WaitForWindow(UIName::UI_MarchSpeedUp);
}
