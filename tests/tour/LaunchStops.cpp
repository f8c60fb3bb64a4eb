/*
 * Starts the game beside a server and follows it from the loading scene into the city.
 */
#include "Tour.h"
#include "engine/content/Scenes.h"
#include "tests/ServerBeside.h"
#include "ui/LocalizationMgr.h"

// A new player's way into the game.
TOUR_STOP(10, Launch) {
    LocalizationMgr::StartLoad();
    Engine::Get<ServerBeside>();
    Scenes::Current().Load("Loading");
    tour.Wait(0.5);
    tour.TakePicture("the first moment");
    tour.WaitFor("Looking for updates …");
    tour.TakePicture("loading screen");
    tour.WaitFor("loginProgress");
    tour.Wait(1.5);
    tour.TakePicture("into the city");
}

TOUR_STOP(20, City) {
    // Reaching the city gets a patience of 40; later waits have 15.
    tour.patience = 40;
    tour.WaitUntil([] { return Scenes::Current().ActiveName() == "MainPlain"; }, "the city");
    tour.patience = 15;
    tour.Wait(2);
    tour.TakePicture("city");
}
