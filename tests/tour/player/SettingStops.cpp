#include "engine/device/Screen.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"

static void Look(Tour& tour, const std::string& picture) {
    tour.Wait(1);
    tour.TakePicture(picture);
}

static void OpenSettings(Tour& tour) {
    tour.Start();
    tour.Tap("portrait");
    tour.Tap("Settings");
    tour.WaitForWindow(UIName::UI_PlayerManage_win);
}

TOUR_STOP(Options) {
    tour.Start();
    tour.Tap("options");
    Look(tour, "the player's options");
    tour.Tap("Settings");
    tour.WaitForWindow(UIName::UI_PlayerManage_win);
}

TOUR_STOP(Settings) {
    OpenSettings(tour);
    Look(tour, "all settings");
    for (const char* page : {"General", "Notifications", "Gift code", "Picture quality"}) {
        tour.Tap(page);
        Look(tour, page);
        tour.Back();
    }
}

TOUR_STOP(Language) {
    const auto said = [](const char* key) { return LocalizationMgr::GetTextForKey(key); };
    tour.GiveShipLevel(6);
    OpenSettings(tour);
    tour.Tap("Language");
    tour.Tap("العربية");
    Look(tour, "choosing Arabic");
    tour.Tap("Save");
    tour.Wait(1);
    tour.BackToMainScreen();
    Look(tour, "the city in Arabic");
    for (const char* button : {"vipGo", "boosts", "bag button"}) {
        tour.Tap(button);
        Look(tour, tour.TopWindow() + " in Arabic");
        tour.BackToMainScreen();
    }
    for (const char* button : {"Btn.Statistics", "Btn.Settings", "Btn.Strategy"}) {
        tour.Tap("portrait");
        tour.Wait(1);
        if (button == std::string_view("Btn.Statistics")) tour.TakePicture("the profile in Arabic");
        tour.Tap(said(button));
        Look(tour, tour.TopWindow() + " in Arabic");
        tour.BackToMainScreen();
    }
}

TOUR_STOP(Notch) {
    Screen::SetSize(2340, 1080);
    Screen::SetNotch(90);
    tour.GiveShipLevel(6);
    tour.Start();
    Look(tour, "the city beside a notch");
    tour.Tap("Heroes");
    Look(tour, "a menu beside a notch");
    tour.BackToMainScreen();
    tour.Tap("portrait");
    Look(tour, "a window beside a notch");
    Screen::SetNotch(0);
}
