#include "Tour.h"

// The player has just arrived in his city.
TOUR_STOP(30, MainScreen) {
    tour.WaitFor("playerGo");
    tour.Wait(1);
    tour.TakePicture("main screen");
    tour.Wait(60);
    tour.Tap("onlineGo");
    tour.Wait(1);
    tour.TakePicture("supply capsule");
    tour.Tap("button_get");
    tour.Wait(0.8);
    tour.TakePicture("reward");
    tour.WaitUntilGone("GetRewardsTips");
}

TOUR_STOP(35, Resources) {
    tour.Tap("resourcesIcon");
    tour.Wait(1);
    tour.TakePicture("resources");
    tour.Tap("close");
    tour.Wait(1);
}
