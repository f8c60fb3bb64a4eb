#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "server/player/Power.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

static constexpr int kBarracks = 20, kHospital = 21;

static void StartWithArmy(Tour& tour) {
    tour.GiveRiches(60'000, 5'000);
    tour.GiveBuilding(kBarracks, BuildType::Assault, 11);
    tour.GiveBuilding(kHospital, BuildType::Hospital, 6);
    tour.Change([](server::Player& player) {
        player.Get<Msg::SoldierList>().soldiers = {{10101, 640}, {10102, 215}, {10301, 320}, {10201, 90}, {10403, 24}};
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{10102, 48}, {10301, 120}, {10403, 7}};
        server::SumPower(player);
    });
    tour.Start();
}

TOUR_STOP(Barracks) {
    StartWithArmy(tour);
    tour.TapPlot(kBarracks);
    tour.Tap("Train");
    tour.Wait(1.5);
    tour.TakePicture("a barracks");
    tour.Tap("skillImg");
    tour.Wait(0.6);
    tour.TakePicture("a skill of soldiers");
    tour.Tap("skillName");
    tour.Wait(0.6);
    tour.Tap("Level 1");
    tour.Wait(0.6);
    tour.TakePicture("soldiers who can be promoted");
    tour.Tap("CanUpgrade");
    tour.Wait(1);
    tour.TakePicture("promotion");
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("Level 5");
    tour.Wait(0.6);
    tour.TakePicture("soldiers for whom the barracks is too small");
    tour.Tap("Level 2");
    tour.Wait(0.6);
    tour.Tap("i");
    tour.Wait(1);
    tour.TakePicture("all about a kind of soldiers");
    tour.Tap("dismissGo");
    tour.Wait(1);
    tour.TakePicture("dismissing soldiers");
    tour.Tap("UnitRetire_win(Clone)/close");
    tour.Wait(0.8);
    tour.Tap("close");
    tour.Wait(0.8);
    tour.Tap("train");
    tour.Wait(1.5);
    tour.TapPlot(kBarracks);
    tour.Tap("Train");
    tour.Wait(1.5);
    tour.TakePicture("soldiers in training");
    tour.Tap("backBtn");
    tour.Wait(1);
}

TOUR_STOP(Army) {
    constexpr int kCommandPost = 6;
    tour.GiveFullCity();
    StartWithArmy(tour);
    tour.TapPlot(kCommandPost);
    tour.Tap("Troops");
    tour.Wait(1);
    tour.TakePicture("all soldiers");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(NewSoldiers) {
    tour.GiveRiches();
    tour.GiveFullCity();
    tour.GiveBuilding(kBarracks, BuildType::Mechanical, 4);
    tour.Start();
    tour.TapPlot(kBarracks);
    for (const char* button : {"Upgrade", "finishNowBtn", "close"}) tour.Tap(button);
    tour.WaitFor("unitName");
    tour.Wait(1);
    tour.TakePicture("new soldiers");
    tour.Tap("unitName");
    tour.Wait(1);
}

TOUR_STOP(Hospital) {
    StartWithArmy(tour);
    tour.TapPlot(kHospital);
    if (Tour::TopWindow() != UIName::UI_BuildingTreatmentUI) tour.Tap("Heal");
    tour.Wait(1);
    tour.TakePicture("the wounded");
    tour.Tap("CommonFinishBtn");
    tour.Wait(1.5);
    tour.BackToMainScreen();
    tour.TapPlot(kHospital);
    if (Tour::TopWindow() != UIName::UI_BuildingTreatmentUI) tour.Tap("Heal");
    tour.Wait(1);
    tour.TakePicture("healing");
    tour.Tap("close");
    tour.Wait(1);
}

// Nothing in the game opens the window, and no guide in the tables plays the film.
TOUR_STOP(SoldiersArePresented) {
    constexpr int kRecruit = 10101, kFilm = 3;
    tour.Start();
    UIManager::OpenMenuUI(UIName::UI_TroopInfo, {kRecruit});
    tour.Wait(1);
    tour.TakePicture("soldiers at a glance");
    tour.BackToMainScreen();
    OvrenUtils::OpenVideo(
        kFilm, [] {}, BuildType::Assault);
    tour.WaitFor("UnitAttribute");
    tour.Wait(2);
    tour.TakePicture("soldiers over a film");
    tour.Tap("closeFilm");
}
