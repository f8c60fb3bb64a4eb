/*
 * Switches to Arabic, shows the settings, and returns to English.
 */
#include "Tour.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

static void Choose(Tour& tour, const char* language) {
    UIManager::OpenMenuUI(UIName::UI_LanguageSetting_win);
    tour.WaitFor(language);
    tour.Wait(0.5);
    tour.Tap(language);
    tour.TakePicture(fmt::format("choosing {}", language));
    // Looked up by key, because the button is labelled in Arabic on the way back to English.
    tour.Tap(LocalizationMgr::GetTextForKey("Btn.Confirm"));
    tour.WaitUntilGone(language);
}

TOUR_STOP(125, Language) {
    Choose(tour, "العربية");
    UIManager::OpenMenuUI(UIName::UI_CommonSetting_win);
    tour.Wait(0.5);
    tour.TakePicture("settings in Arabic");
    tour.Tap("close");
    Choose(tour, "English");
}
