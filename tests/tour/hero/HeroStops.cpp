#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "server/city/Bag.h"
#include "server/hero/Heroes.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player looks at his heroes, and each of them grows. The tour has brought him into his city.

static void ChangePlayer(const std::function<void(server::Player& player)>& change) {
    Engine::Get<ServerBeside>().server->Change(Model<PlayerInfoModel>()->GetPlayerInfo()->uid, change);
}

static void Press(Tour& tour, const char* button, const char* picture, double seconds = 1) {
    tour.Tap(button);
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

TOUR_STOP(HeroList) {
    tour.Start();
    ChangePlayer([](server::Player& player) {
        server::Bag bag(player);
        for (const int shards : {5007016, 5007003, 5007001}) bag.Give(shards, 25);
        for (int piece = 6300101; piece <= 6300106; ++piece) bag.Give(piece, 1);
        bag.Give(5006012, 8);
        bag.Give(5006035, 40);
    });
    tour.Wait(1);
    UIManager::CloseAllUi();
    tour.Wait(1);
    UIManager::OpenMenuUI(UIName::UI_HeroList);
    tour.Wait(1);
    tour.TakePicture("all heroes");
    Press(tour, "Ilka Sorren", "a hero who may still join", 2);
    Press(tour, "Find shards", "where shards come from");
    tour.Tap("ItemOriginLogic_win(Clone)/close");
    tour.Wait(1);
    tour.Tap("backBtn");
    tour.Wait(1);
    Press(tour, "Call", "a new hero", 2);
    tour.Tap("backBtn");
    tour.Wait(1);
    Press(tour, "Scouts", "heroes of one duty");
    tour.Tap("All");
    tour.Wait(0.5);
}

TOUR_STOP(HeroGrows) {
    tour.Start();
    Press(tour, "Maren Voss", "a hero", 2);
    Press(tour, "Wear all", "he puts on all that he has", 2);
    Press(tour, "LevelUpButton", "notes from which a hero learns");
    Press(tour, "upButton", "a hero has learnt", 1);
    tour.Wait(2);
    Press(tour, "UpQualityButton", "the next quality");
    Press(tour, "UpButton", "a new skill", 1.5);
    Press(tour, "NameText", "a hero has been promoted", 1.5);
}

TOUR_STOP(HeroPages) {
    tour.Start();
    Press(tour, "EquipSlots#2", "a piece of equipment");
    Press(tour, "close", "a promoted hero");
    Press(tour, "Stars", "stars and skills");
    Press(tour, "Born leader", "what stars make of a skill");
    tour.Tap("close");
    tour.Wait(1);
    Press(tour, "Exchange", "shards for shards");
    tour.Tap("close");
    tour.Wait(1);
    tour.Tap("New star");
    tour.Wait(1);
    Press(tour, "Confirm", "a new star", 1.5);
    tour.Tap("heroName");
    tour.Wait(1);
    Press(tour, "Values", "what a hero is worth in a fight");
    Press(tour, "Teams", "teams of heroes");
    UIManager::CloseAllUi();
    tour.Wait(1);
}

TOUR_STOP(Garrison) {
    tour.Start();
    UIManager::OpenMenuUI(UIName::UI_GarrisonHero, {2});
    tour.Wait(1);
    tour.TakePicture("nobody guards the rampart");
    for (const char* hero : {"Maren Voss", "Joric Pell"}) {
        tour.Tap("Send a hero");
        tour.Wait(1);
        if (hero[0] == 'J') tour.TakePicture("who could guard it");
        tour.Tap(std::string("DefenseChooseHero_win(Clone)/") + hero);
        tour.Wait(1);
    }
    tour.TakePicture("heroes on the rampart");
    tour.Tap("HeroGarrison(Clone)/close");
    tour.Wait(1);
    ChangePlayer([](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
        wall.EndBurnTime = wall.StartBurnTime + 3600;
    });
    tour.Wait(2);
    tour.TakePicture("the ship burns");
    ChangePlayer([](server::Player& player) { player.Get<Msg::BridgeInfo>().IsBurn = false; });
    tour.Wait(1);
}
