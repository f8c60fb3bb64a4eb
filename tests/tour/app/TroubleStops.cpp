#include "engine/web/Network.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(NoNetwork) {
    tour.patience = 60;
    Network::SetReach(Reachability::None);
    tour.ExpectError("there is no network");
    tour.Launch();
    tour.WaitFor("The server can't be reached. Please check your connection, or wait a moment.");
    tour.Wait(3);
    tour.TakePicture("no network at the launch");
}

TOUR_STOP(LostConnection) {
    tour.Start();
    tour.StopServer();
    tour.patience = 120;
    tour.WaitFor("The connection was lost.");
    tour.Wait(0.5);
    tour.TakePicture("the server is gone");
}

TOUR_STOP(Maintenance) {
    tour.Start();
    tour.ExpectError("error code==404");
    tour.Server().loginRefusal = 404;
    tour.CutConnection();
    tour.WaitFor("Quit");
    tour.Wait(0.5);
    tour.TakePicture("the server is looked after");
}

TOUR_STOP(ClosedMeanwhile) {
    tour.Start();
    tour.Server().loginRefusal = 101;
    tour.CutConnection();
    tour.WaitFor(Word("Title.AccountStop"));
    tour.Wait(0.5);
    tour.TakePicture("an account that was closed during play");
}

TOUR_STOP(Leaving) {
    tour.Start();
    tour.Back();
    tour.WaitFor("Quit the game?");
    tour.TakePicture("the back key in the city");
}

TOUR_STOP(ClosedAccount) {
    tour.Server().loginRefusal = 101;
    tour.Launch();
    tour.WaitFor(Word("Title.AccountStop"));
    tour.Wait(0.5);
    tour.TakePicture("a closed account");
}

// Nothing in the game opens these two.
TOUR_STOP(OtherAccounts) {
    tour.Launch();
    tour.WaitFor("loginProgress");
    tour.WaitUntilGone("logo film");
    const auto panel = SceneObject::Find("Canvas")->FindInside("loginPanel");
    panel->SetActive(true);
    tour.Wait(0.2);
    tour.TakePicture("a developer's login");
    tour.ReachCity();
    tour.BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_SwitchAccountInfo);
    tour.Wait(1);
    tour.TakePicture("where another account plays");
}
