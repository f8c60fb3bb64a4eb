#include "rules/MapRules.h"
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
