#include "app/App.h"
#include "core/OvrenEventManager.h"
#include "server/city/City.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The server thinks of something, and the player comes back to the city.
static void LetHappen(Tour& tour, const Msg::RandEventInfo& event) {
    server::GameServer& server = *Engine::Get<ServerBeside>().server;
    server.Change(server.GetAccounts().Find(App::accountId)->uid,
                  [&](server::Player& player) { player.Get<Msg::RandEventInfo>() = event; });
    tour.Wait(0.5);
    OvrenEventManager::SendMessage(EventName::ChangeScenes);
    tour.Wait(1);
}

TOUR_STOP(CityEvents) {
    tour.Start();
    LetHappen(tour, {.eventId = 1, .eventType = 0});
    tour.Wait(4);
    tour.TakePicture("somebody has a question");
    tour.Tap("eventTip");
    tour.Wait(1);
    tour.TakePicture("a question");
    tour.Tap("The storehouse");
    tour.Wait(0.5);
    tour.TakePicture("the right answer");
    tour.Tap("Claim");
    tour.Wait(2.5);

    LetHappen(tour, {.eventId = 1, .eventType = 1});
    tour.DragView({-300, 0});  // so that a tablet shows it, too
    tour.TakePicture("something has happened");
    tour.Tap("eventTip");
    tour.Wait(1);
    tour.TakePicture("two things to do");
    tour.Tap("Ask around");
    tour.Wait(0.5);
    tour.TakePicture("what comes of it");
    tour.Tap("Claim");
    tour.Wait(2.5);

    LetHappen(tour, {.eventId = 1, .eventType = 2, .storyCount = 1});
    tour.Tap("eventTip");
    tour.Wait(1);
    tour.TakePicture("a story");
    tour.Tap("More next time");
    tour.Wait(1);
}

TOUR_STOP(NewLand) {
    tour.Start();
    server::GameServer& server = *Engine::Get<ServerBeside>().server;
    server.Change(server.GetAccounts().Find(App::accountId)->uid,
                  [](server::Player& player) { server::City(player).SetLevelId(1, 103); });
    tour.WaitFor("The mist is lifting. Your city has more room to grow.");
    tour.Wait(1);
    tour.TakePicture("there is new land");
    tour.WaitUntilGone("The mist is lifting. Your city has more room to grow.");
    tour.Wait(1.2);
    tour.TakePicture("the mist parts");
    tour.Wait(1.6);
    tour.TakePicture("over the new land");
    tour.WaitFor("levelText");
    tour.Wait(2.5);
    tour.TakePicture("the main ship has grown");
    tour.Tap("levelText");
    tour.Wait(4);
    tour.TakePicture("the larger city");
}
