/*
 * Scripted walks through the places where the player buys things. A stop gives the player what its
 * windows call for, starts the game, taps its way to a window, waits for it to settle and takes a
 * picture. States that taps don't bring about are set on the server's player through Change, or
 * reached by letting time go by with Pass.
 */
#include "server/events/Tasks.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"

// The player goes through the shop's tabs.
TOUR_STOP(Shop) {
    tour.GiveRiches();
    tour.GiveShipLevel(3);
    tour.Start();
    tour.Tap("Shop");
    for (const std::string tab : {"Crystals", "Packs", "Today", "Items"}) {
        tour.Tap("points/" + tab);
        tour.Wait(1);
        tour.TakePicture("shop-" + tab);
    }
    tour.Tap("loopScrollRectHot/buy");
    tour.Wait(1);
    tour.TakePicture("shop-amount");
    tour.Back();
    tour.Tap("points/Crystals");
    tour.Tap("$0.99");
    tour.Wait(1);
    tour.TakePicture("the store asks");
    // Back leaves the store's question unanswered, so no crystals are bought here. The pack below
    // goes through to the end, with the tap on normalGroup.
    tour.Back();
    tour.Tap("points/Packs");
    tour.Tap("$4.99");
    tour.Tap("normalGroup");
    tour.Wait(0.9);
    tour.TakePicture("what a pack has brought");
    tour.BackToMainScreen();
    // Two days go by, 2 * 24 * 3600 = 172,800 seconds, before the shop is opened again. The
    // pictures of the offer and of the weekend rely on this jump.
    tour.Pass(2 * 24 * 3600);
    tour.Tap("Shop");
    tour.Tap("points/Packs");
    tour.Wait(1);
    // Each pull goes 500 units along y and keeps x at 960, so the two drag the list by up to 1000
    // units before the picture.
    for (int pull = 0; pull < 2; ++pull) tour.Drag(Vector2(960, 300), Vector2(960, 800));
    tour.Wait(1);
    tour.TakePicture("the operator's offer");
    tour.BackToMainScreen();
    tour.Wait(2);
    tour.TakePicture("the main screen on a weekend");
}

// What runs for days, and the thanks for buying.
TOUR_STOP(Cards) {
    tour.GiveShipLevel(10);
    tour.Start();
    tour.TapOffer("activityWeal");
    for (const std::string page : {"WeekCard", "MonthCard", "Subscription"}) {
        tour.Tap(Word("Event." + page));
        tour.Wait(1);
        tour.TakePicture("gifts-" + page);
    }
    tour.Tap("90 days for $17.99");
    tour.Wait(1);
    tour.TakePicture("terms of the subscription");
    tour.Tap("agree");
    tour.Tap("normalGroup");
    tour.Wait(3);
    // The same path is walked twice under two picture names. The first round ends with "go on", so
    // the second one shows what comes after it.
    for (const char* picture : {"thanks for the first purchase", "thanks for all purchases"}) {
        tour.BackToMainScreen();
        tour.TapOffer("thanks");
        tour.Wait(1);
        tour.TakePicture(picture);
        tour.Tap("go on");
        tour.Wait(1);
    }
    tour.BackToMainScreen();
    tour.Change([](server::Player& player) {
        // The end lies 3600 seconds after the player's present time, so the offer is still running
        // when it is pictured and tapped below.
        player.Get<Msg::DamageGiftButton>() = {.giftId = 1113, .expire = static_cast<int32_t>(player.Now() + 3600)};
    });
    tour.Wait(1);
    tour.TakePicture("the main screen with its offers");
    tour.Tap("after the battle");
    tour.Wait(1);
    tour.TakePicture("the offer after a lost battle");
}

TOUR_STOP(MonthCard) {
    constexpr int kEventSquare = 12;
    tour.GiveFullCity();
    tour.Start();
    tour.TapPlot(kEventSquare);
    tour.Tap(Word("City.MonthCard"));
    tour.WaitForWindow(UIName::UI_MonthlyCard_win);
    tour.TakePicture("the month card's own window");
    tour.Tap("$1.99");
    tour.Tap("normalGroup");
    tour.Wait(3);
    tour.TakePicture("the month card is bought");
}

TOUR_STOP(Vip) {
    tour.Start();
    tour.Tap("vipGo");
    tour.Wait(1);
    tour.TakePicture("his own level");
    tour.Tap("nextLevelGo");
    tour.Wait(1);
    tour.TakePicture("the next level");
}

TOUR_STOP(WarPass) {
    tour.GiveShipLevel(8);
    tour.Start();
    tour.Change([](server::Player& player) { server::AddPassScore(player, 870); });
    tour.TapOffer("btnWarPass");
    tour.Wait(4);
    tour.TakePicture("the season's pass");
    tour.Tap("iconFinalReward");
    tour.Wait(1);
    tour.TakePicture("what the grand prize is");
    tour.Back();
    tour.Tap("btnOneKey");
    tour.Wait(4);
    tour.Tap("btnBuy");
    tour.Wait(1);
    tour.TakePicture("the question before buying the pass");
    // The question is left without buying, so the tasks are pictured for a player who hasn't paid
    // for the pass.
    tour.Back();
    tour.Tap(Word("Pass.Tasks"));
    tour.Wait(1);
    tour.TakePicture("tasks of the season's pass");
}
