#include "server/world/map/Wilds.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"

TOUR_STOP(Husks) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    marches.Search(QuickFindType_Monster);
    marches.Choose("Details", UIName::UI_MonsterDetail);
    tour.TakePicture("a monster");
    tour.Tap("help");
    tour.WaitForWindow(UIName::UI_WorldHelp_win);
    tour.TakePicture("help about the map");
    tour.BackToMainScreen();
    marches.Search(QuickFindType_Boss);
    marches.Choose("Details", UIName::UI_BossDetail);
    tour.TakePicture("a boss");
    tour.Back();
    server::MapTile swarm;
    tour.Change([&](server::Player& player) { swarm = MapSetup::PutWild(player, server::Wilds::GroupBoss, 1); });
    OnTheMap::LookAt(tour, swarm.Point());
    tour.TakePicture("a swarm on the map");
}

// From level 11 on, husks come in threes, and from level 26 on in tens.
TOUR_STOP(Trios) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    tour.Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 15; });
    marches.GoToMap();
    marches.Search(QuickFindType_Monster);
    tour.TakePicture("three husks on the map");
    marches.Choose("Details", UIName::UI_MonsterDetail);
    tour.TakePicture("three husks");
    tour.Back();
    server::MapTile pack, elder;
    tour.Change([&](server::Player& player) { pack = MapSetup::PutWild(player, server::Wilds::Monster, 28); });
    OnTheMap::LookAt(tour, pack.Point());
    tour.TakePicture("ten husks on the map");
    tour.Change([&](server::Player& player) { elder = MapSetup::PutWild(player, server::Wilds::Monster, 31); });
    OnTheMap::LookAt(tour, elder.Point());
    tour.TakePicture("an elder on the map");
}

TOUR_STOP(Gathering) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    marches.Search(QuickFindType_R1);
    marches.Choose("Details", UIName::UI_GatherDetail);
    tour.TakePicture("a free deposit");
    tour.Tap("collection");
    tour.WaitForWindow(UIName::UI_Collection);
    tour.TakePicture("it becomes a favourite");
    tour.Tap("keep");
    tour.Tap("gatherButton");
    marches.Send();
    marches.FinishLeg();
    tour.Pass(60);
    tour.TakePicture("the march in the list");
    tour.Tap("Gathering");
    marches.Choose("Details", UIName::UI_GatherDetail);
    tour.Wait(1);
    tour.TakePicture("troops gather");
    tour.Back();
    tour.Tap("favourites");
    tour.WaitForWindow(UIName::UI_CollectionInfo);
    tour.TakePicture("a favourite in the list");
}

TOUR_STOP(CityMoves) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    marches.GoToMap();
    marches.Visit(marches.FreeLand(8));
    marches.Choose("MoveHere", UIName::UI_CityMove);
    tour.Wait(1);
    tour.TakePicture("a new place for the city");
    tour.Tap("btnSure");
    tour.Tap("costGroup");
    tour.Wait(1.5);
    tour.TakePicture("the city lands");
}
