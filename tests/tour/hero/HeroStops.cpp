#include "gds/FightSkill.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "server/hero/Heroes.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player looks at the heroes, and each of them grows.

static void Press(Tour& tour, const char* button, const char* picture, double seconds = 1) {
    tour.Tap(button);
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

static void OpenHeroes(Tour& tour) {
    for (const int shards : {5007016, 5007003, 5007001}) tour.GiveItem(shards, 25);
    for (int piece = 6300101; piece <= 6300106; ++piece) tour.GiveItem(piece);
    tour.GiveItem(ItemId::HeroExp500, 8);
    tour.GiveItem(ItemId::ShardOfQuality5, 40);
    tour.Start();
    tour.Tap("Heroes");
    tour.Wait(1);
}

TOUR_STOP(HeroList) {
    OpenHeroes(tour);
    tour.TakePicture("all heroes");
    Press(tour, "Ilka Sorren", "a hero who may still join", 2);
    Press(tour, "Find shards", "where shards come from");
    tour.Tap("ItemOriginLogic_win(Clone)/close");
    tour.Wait(1);
    tour.Tap("backBtn");
    tour.Wait(1);
    Press(tour, "Call", "a new hero", 3);
    tour.Tap("heroName");
    tour.Wait(1);
    Press(tour, "Scouts", "heroes of one duty");
    tour.Tap("All");
    tour.Wait(0.5);
    for (int hero = 20002; hero <= 20025; ++hero) tour.GiveHero(hero);
    tour.Wait(3);
    tour.TakePicture("everybody has joined");
}

TOUR_STOP(NewLegend) {
    tour.GiveItem(5007003, 100);  // shards of Ilka Sorren
    tour.Start();
    tour.Tap("Heroes");
    tour.Wait(1);
    Press(tour, "Call", "a new legend", 3);
}

TOUR_STOP(HeroGrows) {
    OpenHeroes(tour);
    Press(tour, "Maren Voss", "a hero", 2);
    Press(tour, "Equip all", "he puts on all that he has", 2);
    Press(tour, "LevelUpButton", "notes from which a hero learns");
    Press(tour, "upButton", "a hero has learnt", 1);
    tour.Wait(2);
    Press(tour, "UpQualityButton", "the next quality");
    Press(tour, "UpButton", "a new skill", 1.5);
    Press(tour, "NameText", "a hero has been promoted", 1.5);

    Press(tour, "EquipSlots#2", "a piece of equipment");
    Press(tour, "close", "a promoted hero");
    Press(tour, "Stars", "stars and skills");
    Press(tour, "Born Leader", "what stars make of a skill");
    tour.Tap("close");
    tour.Wait(1);
    Press(tour, "Exchange", "shards for shards");
    tour.Tap("close");
    tour.Wait(1);
    tour.Tap("New star");
    tour.Wait(1);
    Press(tour, "costGroup", "a new star", 1.5);
    tour.Tap("heroName");
    tour.Wait(1);
    Press(tour, "Attributes", "what a hero is worth in a fight");
    Press(tour, "Combos", "teams of heroes");
}

TOUR_STOP(HeroBehindTheGate) {
    tour.GiveHero(20001, 70);
    for (int relic = 6301501; relic <= 6301506; ++relic) tour.GiveItem(relic, 65);
    tour.Change([](server::Player& player) {
        Msg::Hero& hero = server::Heroes(player).Get(20001);
        hero.qualityLevel = 12;
        hero.star = 6;
    });
    tour.Start();
    tour.Tap("Heroes");
    tour.Wait(1);
    Press(tour, "Maren Voss", "a hero of the twelfth colour", 2);
    Press(tour, "EquipSlots#2", "what relics make");
}

TOUR_STOP(Garrison) {
    tour.Start();
    tour.TapPlot(2);
    tour.Tap("Garrison");
    tour.Wait(1);
    tour.TakePicture("nobody guards the rampart");
    for (const char* hero : {"Maren Voss", "Joric Pell"}) {
        tour.Tap("Send a hero");
        tour.Wait(1);
        if (hero[0] == 'J') tour.TakePicture("who could guard it");
        tour.Tap(std::string("DefenseChooseHero_win(Clone)/") + hero);
        tour.Tap("chooseHero");
        tour.Wait(1);
    }
    tour.TakePicture("heroes on the rampart");
    tour.Tap("HeroGarrison(Clone)/close");
    tour.Wait(1);
    tour.Change([](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
        wall.EndBurnTime = wall.StartBurnTime + 3600;
    });
    tour.Wait(2);
    tour.TakePicture("the ship burns");
    tour.Change([](server::Player& player) { player.Get<Msg::BridgeInfo>().IsBurn = false; });
    tour.Wait(1);
}

TOUR_STOP(HeroCombos) {
    tour.GiveHero(20002);
    tour.Start();
    tour.TapPlot(2);
    tour.Tap("Garrison");
    for (const char* hero : {"Maren Voss", "Wenna Ashby"}) {
        tour.Tap("Send a hero");
        tour.Tap(std::string("DefenseChooseHero_win(Clone)/") + hero);
        tour.Tap("chooseHero");
        tour.Wait(1);
        Press(tour, "comboImage", "who would complete a team");
        if (hero[0] == 'M') tour.Back();
    }
    tour.Tap("btn_go");
    tour.Wait(1);
    Press(tour, "comboImage", "a team");
}

TOUR_STOP(HeroTips) {
    OpenHeroes(tour);
    tour.Tap("Maren Voss");
    tour.Tap("Equip all");
    tour.Wait(2);
    for (const auto& [element, picture] :
         {std::pair{"duty", "a duty"}, {"level cap", "how far he can grow"}, {"EquipSlots", "a worn piece"}}) {
        Press(tour, element, picture);
        tour.Back();
    }
    // Nothing in the game opens these.
    const auto hero = Model<HeroModel>()->GetCurrentHeroData();
    UIManager::OpenMenuUI("HeroColourItem_tips", {6300101, Vector3(600, 300, 0)});
    tour.Wait(1);
    tour.TakePicture("the tip of a piece");
    tour.Back();
    UIManager::OpenMenuUI("HeroSkillLevel_win", {hero->GetFightSkill(0), 0, hero});
    tour.Wait(1);
    tour.TakePicture("the next level of a skill");
}
