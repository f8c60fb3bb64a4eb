#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

static void Choose(Tour& tour, const char* language) {
    UIManager::OpenMenuUI(UIName::UI_LanguageSetting_win);
    tour.WaitFor(language);
    tour.Wait(0.5);
    tour.Tap(language);
    tour.TakePicture(fmt::format("choosing {}", language));
    tour.Tap(LocalizationMgr::GetTextForKey("Btn.Confirm"));
    tour.WaitUntilGone(language);
}

TOUR_STOP(Language) {
    tour.Start();
    Choose(tour, "العربية");
    for (const std::string_view window :
         {UIName::UI_CommonSetting_win, UIName::UI_PlayerInfo_win, UIName::UI_StatisticalInfo_win, UIName::UI_CityBuff,
          UIName::UI_VIP, UIName::UI_Strategy, UIName::UI_AllianceList, UIName::UI_HeroList, UIName::UI_BagView}) {
        UIManager::OpenMenuUI(window);
        tour.Wait(1);
        tour.TakePicture(fmt::format("{} in Arabic", window));
        UIManager::CloseAllUi();
        tour.Wait(0.5);
    }
    Choose(tour, "English");
}
