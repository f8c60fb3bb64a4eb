#include "core/OvrenEventManager.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/MarQueesUI.h"
#include "ui/windows/TransitionalControl.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

// Parts that many windows share.

TOUR_STOP(Questions) {
    tour.Start();
    UIManager::OpenConfirmPopupUI({"Reinforce the northern gate? Its shield stays down while the engineers work.", 1,
                                   25000, "", "Reinforce", "Northern gate"});
    tour.WaitFor("25,000");
    tour.Wait(0.5);
    tour.TakePicture("question with a price");
    tour.Tap("Reinforce");
    tour.WaitUntilGone("25,000");

    UIManager::OpenConfirmPopupWithTwoButtonUi({"Leave the alliance? You may join another one after 24 hours."});
    tour.WaitFor("Cancel");
    tour.Wait(0.5);
    tour.TakePicture("question with two answers");
    tour.Tap("Cancel");
    tour.WaitUntilGone("Cancel");
}

TOUR_STOP(Notices) {
    tour.Start();
    for (const char* notice :
         {"Your troops have returned to the city.", "Metal +12,500", "Deep Drilling is researched."})
        UIManager::ShowNotice(notice);
    tour.Wait(0.5);
    tour.TakePicture("notices");
    tour.WaitUntilGone("Metal +12,500");

    // A message that the server sends to all players.
    std::string news = Word("News.202", {"Ada"});
    MarQueesUI::GetMarQueesEntity = [&]() -> Ref<MarQueesEntity> {
        return news.empty() ? nullptr : MakeRef<MarQueesEntity>(MarQueesEntity{0, std::exchange(news, "")});
    };
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);
    tour.Wait(5);
    tour.TakePicture("news");
    tour.Wait(12);
    MarQueesUI::GetMarQueesEntity = nullptr;
}

// The last conversation of the campaign. The speakers show what they think of it.
TOUR_STOP(Conversation) {
    tour.Start();
    UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {5102, false, 0});
    for (const char* picture : {"a husk", "the captain is glad", "the elder", "the captain is glad again"}) {
        tour.Wait(1);
        tour.TakePicture(picture);
        tour.Tap("desc");
    }
}

TOUR_STOP(Transition) {
    tour.Start();
    UIManager::ShowStartTransitional(nullptr);
    tour.Wait(1);
    tour.TakePicture("between two scenes");
    const auto screen = SceneObject::FindComponent<TransitionalControl>();
    for (const char* chapter : {"Crater", "Ridge", "Glass", "Works", "Gate", "Harbour"}) {
        screen->PlayStartAnimation(nullptr, fmt::format("BattleMap_{}_01", chapter));
        tour.Wait(1);
        tour.TakePicture(fmt::format("on the way to a fight, {}", chapter));
    }
    screen->PlayStartAnimation(nullptr, "WorldMap");
    tour.Wait(1);
    tour.TakePicture("on the way to the map");
    screen->ChangeOpeningBg();
    tour.Wait(1);
    tour.TakePicture("between the opening and the city");
    UIManager::ShowEndTransitional();
}
