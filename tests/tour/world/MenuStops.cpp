#include "city/screen/City.h"
#include "engine/render/Camera.h"
#include "server/world/map/Wilds.h"
#include "tests/support/MarchPlayer.h"
#include "tests/tour/Tour.h"
#include "world/map/WorldMapManager.h"
#include "world/roads/WorldRoadManager.h"

TOUR_STOP(MapMenus) {
    MarchPlayer marches(tour);
    marches.GiveArmy();
    server::MapTile deposit, stranger, free, capital;
    tour.Change([&](server::Player& player) {
        deposit = MapSetup::PutWild(player, server::Wilds::Metal, 1);
        stranger = server::HomeOf(player.world, MapSetup::PutStranger(player, 10));
        MapSetup::PutAlly(player, 0);
        free = server::Atlas(player.world).FreeNear({deposit.x + 4, deposit.y}, 3);
        for (const auto& node : server::Atlas(player.world).BuiltIn({0, 0, 1199, 1199}))
            if (node.type == MapRules::Capital) capital = node.tile;
    });
    marches.GoToMap();
    for (const auto& [tile, name] : {std::pair(free.Point(), "the menu of an empty tile"),
                                     {OnTheMap::Home(), "the menu of the own city"},
                                     {stranger.Point(), "the menu of a stranger"},
                                     {deposit.Point(), "the menu of a deposit"},
                                     {capital.Point(), "the menu of a capital"}}) {
        OnTheMap::TapTile(tour, tile);
        tour.TakePicture(name);
    }

    OnTheMap::LookAt(tour, stranger.Point());
    tour.Change([&](server::Player& player) { MapSetup::Send(player, Msg::MarchType::Battle, stranger, 100); });
    tour.Wait(1);
    const auto road = WorldRoadManager::Instance()->GetMarchRoad(Model<WorldItemModel>()->GetRecords().at(0)->id);
    tour.Tap(Vector2(Camera::Main()->WorldToScreen(Lerp(road->StartPoint, road->EndPoint, 0.6f))));
    tour.WaitFor("MapButton.ToMarch");
    tour.Wait(0.5);
    tour.TakePicture("the menu of a march's line");
}

// Nothing in the game opens it.
TOUR_STOP(PlainMapScreen) {
    tour.Start();
    OnTheMap::FlyOut(tour);
    WorldMapManager::Instance()->CityUI->Owner().SetActive(false);
    UIManager::OpenMenuUI("WorldMap");
    OnTheMap::LookAt(tour, *MarchPlayer::EastOfHome(1));
    tour.TakePicture("the plain screen of the map");
}
