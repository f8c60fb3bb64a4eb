#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "rules/MapRules.h"
#include "tests/support/LandPlayer.h"
#include "tests/support/OnTheMap.h"
#include "tests/tour/Tour.h"
#include "world/map/MapGridManager.h"

TOUR_STOP(MapLevels) {
    tour.Start();
    OnTheMap::FlyOut(tour);
    tour.TakePicture("the own city on the map");
    for (const auto& [height, name] : {std::pair(200.f, "the neighbourhood"),
                                       {300.f, "icons in the woods"},
                                       {480.f, "the region"},
                                       {760.f, "from the greatest height"}}) {
        OnTheMap::PinchToHeight(tour, height);
        tour.TakePicture(name);
    }
}

TOUR_STOP(MapLands) {
    tour.Start();
    OnTheMap::FlyOut(tour);
    OnTheMap::PinchToHeight(tour, 200);
    const int size = MapGridManager::GetMapSize();
    OnTheMap::LookAt(tour, {.x = 2, .y = size / 2});
    tour.TakePicture("the shore where the map ends");
    OnTheMap::LookAt(tour, {.x = size / 2, .y = size / 2});
    tour.TakePicture("the middle of the black land");
    OnTheMap::PinchToHeight(tour, 500);
    OnTheMap::LookAt(tour, {.x = size * 38 / 100, .y = size * 38 / 100});
    tour.TakePicture("where the black land begins");
    OnTheMap::LookAt(tour, {.x = size / 2, .y = size * 3 / 10});
    tour.TakePicture("the border of two states");
}

TOUR_STOP(MapStates) {
    tour.Start();
    OnTheMap::FlyOut(tour);
    OnTheMap::PinchToHeight(tour, 195);
    OnTheMap::LookAt(tour, {.x = OnTheMap::Home().x + 11, .y = OnTheMap::Home().y});
    const auto beside = [center = OnTheMap::Center()](int x, int y) {
        return Msg::WPoint{.x = center.x + x, .y = center.y + y};
    };
    const auto burning = OnTheMap::Node(MapRules::City, beside(-3, 1), 12);
    burning->shipStates = {1};
    const auto covered = OnTheMap::Node(MapRules::City, beside(0, -2), 7);
    covered->userId = tour.Uid();
    covered->shipStates = {2};
    const auto taken = OnTheMap::Node(MapRules::Deposit, beside(2, -1), 4);
    taken->userId = tour.Uid();
    const auto capital = OnTheMap::Node(MapRules::Capital, beside(1, 2));
    capital->timeLeft = static_cast<int>(Clock::UnixTime()) + 86400;
    for (const auto& node : {burning, covered, taken, capital, OnTheMap::Node(MapRules::Deposit, beside(-3, -2))})
        OnTheMap::PushNode(tour, node);
    tour.Tap(OnTheMap::ScreenPointOf(beside(-1, 0)));
    tour.Wait(1);
    tour.TakePicture("fire, covers, a gatherer and the way home");
}

// Players tell their own city, friends, enemies, and small and large cities from each other at a glance.
TOUR_STOP(CitiesFromAfar) {
    LandPlayer land(tour);
    land.Prepare();
    land.GiveAlliance();
    tour.Start();
    OnTheMap::FlyOut(tour);
    OnTheMap::PinchToHeight(tour, 700);
    const std::string ownTag = Model<AllianceModel>()->GetAllianceInfo()->shortName;
    constexpr int kEnemy = 7001, kFriend = 7002;
    tour.Push(Msg::AllianceRelationship{.allianceId = kEnemy, .relation = 2});
    tour.Push(Msg::AllianceRelationship{.allianceId = kFriend, .relation = 1});
    const struct {
        int level, alliance, flag;
        std::string tag;
    } cities[] = {{2, 0, 0, ""},          {5, 7003, 4, "ORI"},    {12, 7003, 4, "ORI"},   {26, 7003, 4, "ORI"},
                  {3, 1, 2, ownTag},      {9, 1, 2, ownTag},      {20, 1, 2, ownTag},     {6, kEnemy, 6, "FOE"},
                  {14, kEnemy, 6, "FOE"}, {30, kEnemy, 6, "FOE"}, {7, kFriend, 5, "PAL"}, {18, kFriend, 5, "PAL"}};
    const auto home = OnTheMap::Home();
    for (int place = 0; const auto& [level, alliance, flag, tag] : cities) {
        const int column = place % 4, row = place / 4;
        const auto city = OnTheMap::Node(
            MapRules::City, {.x = home.x - 12 + column * 8 - row * 8, .y = home.y + 2 + column * 8 + row * 8 - 24},
            level);
        city->allianceId = alliance;
        city->allianceShortName = tag;
        city->allianceFlag = flag ? fmt::format("1_1_{}_101", flag) : "";
        OnTheMap::PushNode(tour, city);
        ++place;
    }
    tour.Wait(1);
    tour.TakePicture("own, friends, enemies and strangers");
}
