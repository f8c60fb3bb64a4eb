#include "rules/ItemId.h"
#include "server/hero/Titan.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

namespace {

// Taps each element, and takes a picture after those that have a caption.
void TapThrough(Tour& tour, std::initializer_list<std::pair<const char*, const char*>> steps) {
    for (const auto& [element, caption] : steps) {
        element == std::string("back") ? tour.Back() : HallPlayer(tour).Tap(element);
        if (*caption) tour.TakePicture(caption);
    }
}

}  // namespace

TOUR_STOP(Offices) {
    HallPlayer(tour).Give(8);
    tour.Start();
    HallPlayer(tour).OpenOffices();
    TapThrough(tour, {{"oneKey", "the proposal"}, {"appointAll", "the offices"}, {"seatedGo", "replacing a hero"}});
}

TOUR_STOP(Explorations) {
    HallPlayer(tour).Give();
    tour.Start();
    HallPlayer(tour).OpenExplorations();
    TapThrough(tour, {{"CheckBtn#2", ""},
                      {"autoTeam", "the team"},
                      {"ArchaeologyButton", "the explorations"},
                      {"TaskName", "under way"},
                      {"back", ""},
                      {"gains", "discoveries"}});
    tour.BackToMainScreen();
    tour.Tap("Missions");
    tour.Wait(1.5);
    TapThrough(tour, {{"Chaptes/icon", "a place to explore"}, {"challengeBtn", ""}});
}

TOUR_STOP(TitanAmongTroops) {
    HallPlayer(tour).Give();
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    marches.FitOutHunt();
    TapThrough(tour, {{"titanMarch/openGo", "he comes along"}, {"back", ""}});
    tour.BackToMainScreen();
    tour.Tap("city button");
    tour.Wait(5);
    tour.TapPlot(2);
    tour.Tap("Garrison");
    TapThrough(tour, {{"titanGarrrison/openGo", "he guards the rampart"}, {"addBtn", "who could stand beside him"}});
}

TOUR_STOP(Titan) {
    HallPlayer(tour).Give();
    tour.GiveItem(ItemId::TitanExp100, 5);
    tour.GiveItem(ItemId::TitanExp100 + 2, 20);
    tour.GiveItem(ItemId::EmberSkin);
    tour.Start();
    HallPlayer(tour).OpenTitan();
    TapThrough(tour, {{"levelUp", "his next level"},
                      {"allLevels", ""},
                      {"back", ""},
                      {"slots/equipment", ""},
                      {"equipBtn", ""},
                      {"All", ""},
                      {"refreshBtn", "what is lacking"},
                      {"back", ""},
                      {"byKind", "choosing by kind"},
                      {"sure", "his equipment"},
                      {"decompseBtn", "taking apart"},
                      {"keep", ""},
                      {"back", "the titan"},
                      {"details", "his details"},
                      {"back", ""},
                      {"skins", ""},
                      {"TitanSkin_cell(Clone)#2", "his skins"},
                      {"activeGo", "activating a skin"}});
}

TOUR_STOP(TitanSkins) {
    HallPlayer(tour).Give();
    tour.GiveItem(ItemId::EmberSkin + 1);
    tour.GiveShipLevel(12);  // in a smaller city, the hero of the second day would greet the player first
    tour.Start();
    tour.Pass(21 * 86400);                      // until the third week of the season
    for (int visit = 1; visit <= 2; ++visit) {  // the first one of a day has the news and the gifts
        tour.Quit();
        tour.Launch();
        tour.ReachCity();
        tour.Wait(2);
        for (int others = 0; others < 5 && tour.TopWindow() != UIName::UI_TitanActivity_DrawCard_win; ++others) {
            tour.Back();
            tour.Wait(2);
        }
    }
    tour.WaitForWindow(UIName::UI_TitanActivity_DrawCard_win);
    tour.TakePicture("a skin that calls can bring");
    tour.Tap("ToTraders");
    tour.WaitForWindow(UIName::UI_Activity);
    tour.Wait(1);
    tour.TakePicture("the traders who sell it");
    tour.BackToMainScreen();
    tour.Wait(2);
    tour.BackToMainScreen();  // from the season's feast, which waited until the player had done something
    HallPlayer(tour).OpenTitan();
    TapThrough(tour,
               {{"skins", ""}, {"Frost", ""}, {"activeGo", ""}, {"activeButton", ""}, {"useGo", "a skin on loan"}});
    tour.ScrollTo("loopScrollRect/Old guard", "loopScrollRect");
    TapThrough(tour, {{"loopScrollRect/Old guard", "the skin for the last mission"}, {"back", "his berth"}});
}
