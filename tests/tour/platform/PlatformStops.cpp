#include "engine/device/Device.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(Account) {
    tour.Start();
    tour.Tap("portrait");
    tour.Tap("Help");
    tour.Wait(0.5);
    tour.TakePicture("help");
    tour.Tap("LeaveSupport");
    tour.Tap("Account");
    tour.WaitForWindow(UIName::UI_AccountInfo);
    tour.TakePicture("the account");
    UIManager::OpenMenuUI(UIName::UI_SwitchAccount);  // nothing in the game opens it
    tour.WaitForWindow(UIName::UI_SwitchAccount);
    tour.TakePicture("linked accounts");
}

TOUR_STOP(DevelopersMenu) {
    Device::Current().facts.isForDevelopers = true;
    tour.Start();
    tour.Tap("Debug");
    for (const char* page : {"contents", "grants", "quality", "functions"}) {
        tour.Wait(0.3);
        tour.TakePicture(page);
        tour.Tap(">>>");
    }
    tour.Wait(0.3);
    tour.Tap("Function");
    tour.Tap("Open Log");
    tour.Tap("<<<");
    tour.Tap("ShowHierarchy");
    tour.Tap("Close");
    tour.Wait(1);
    tour.Tap("icon");
    tour.Wait(0.3);
    tour.TakePicture("hierarchy and log");
}
