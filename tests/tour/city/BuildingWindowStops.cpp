#include "rules/BuildType.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The windows of the buildings, each through the ring around one.
TOUR_STOP(BuildingRing) {
    tour.GiveRiches(100'000);
    tour.GiveShipLevel(10);
    tour.GiveBuilding(2, BuildType::Bridge, 10);
    tour.GiveBuilding(4, BuildType::Library, 10);
    tour.GiveBuilding(7, BuildType::Cabin, 6);
    tour.GiveBuilding(21, BuildType::Warehouse, 8);
    tour.Start();
    const auto look = [&](const char* picture) {
        tour.Wait(1.2);
        tour.TakePicture(picture);
        tour.BackToMainScreen();
        tour.Wait(1.5);
    };
    const auto choose = [&](int block, const char* button) {
        tour.TapPlot(block);
        tour.Tap(button);
    };
    choose(21, "Upgrade");
    tour.Tap("startFinishBtn");
    tour.Wait(2);
    tour.TapPlot(21);
    tour.TakePicture("the ring around work");
    tour.Tap("Details");
    tour.Tap("moveGo");
    look("moving");
    // No button of the game opens this window.
    UIManager::OpenMenuUI(UIName::UI_PreBuildSpeedup, {21});
    look("the offer to speed up");
    choose(7, "Details");
    look("details that are told in words");
    choose(1, "Upgrade");
    look("the ship's next level");
    choose(1, "Growth");
    tour.Wait(1);
    tour.TakePicture("the road");
    tour.Tap("uiPoint");
    look("a step of the road");
    choose(2, "Defence");
    look("the wall");
    choose(2, "Garrison");
    look("the garrison");
    tour.TapPlot(24);
    look("closed land");
    tour.TapPlot(22);
    look("an empty plot");
}
