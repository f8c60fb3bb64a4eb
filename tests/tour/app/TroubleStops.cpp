#include "engine/web/Network.h"
#include "tests/tour/Tour.h"

TOUR_STOP(NoNetwork) {
    tour.patience = 60;
    Network::SetReach(Reachability::None);
    tour.ExpectError("there is no network");
    tour.Launch();
    tour.WaitFor("There is no connection to the internet.");
    tour.Wait(3);
    tour.TakePicture("no network at the launch");
}

TOUR_STOP(LostConnection) {
    tour.Start();
    tour.StopServer();
    tour.patience = 120;
    tour.WaitFor("The connection is gone.");
    tour.Wait(0.5);
    tour.TakePicture("the server is gone");
}

TOUR_STOP(Leaving) {
    tour.Start();
    tour.Back();
    tour.WaitFor("Leave the game?");
    tour.TakePicture("the back key in the city");
}
