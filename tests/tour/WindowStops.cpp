/*
 * Shows the basic windows alone, without starting a game: questions, notices and the curtain
 * between scenes. The stops call UIManager directly and then wait for words on the screen, so each
 * picture is taken when its window is really there.
 */
#include "Tour.h"
#include "app/App.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

// What windows consist of everywhere, over a place from the city's surroundings.

TOUR_STOP(100, Questions) {
    // Nothing here calls Start, so the stop loads the texts itself and creates the UIManager if
    // there is none yet.
    LocalizationMgr::StartLoad();
    if (!UIManager::Instance()) Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
    tour.Wait(1);
    UIManager::OpenConfirmPopupUI({"Reinforce the northern gate? Its shield stays down while the engineers work.", 1,
                                   25000, "", "Reinforce", "Northern gate"});
    // The price is passed as 25000 but awaited with its separator, so this also checks how the
    // number is written.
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

TOUR_STOP(110, Notices) {
    for (const char* notice :
         {"Your troops have returned to the city.", "Metal +12,500", "Deep Drilling is researched."})
        UIManager::ShowNotice(notice);
    tour.Wait(0.5);
    tour.TakePicture("notices");
    tour.WaitUntilGone("Metal +12,500");
}

TOUR_STOP(120, Transition) {
    UIManager::ShowStartTransitional(nullptr);
    tour.Wait(1);
    tour.TakePicture("between two scenes");
    // Ends the transition begun above, which would otherwise still be running when the stop is
    // over.
    UIManager::ShowEndTransitional();
}
