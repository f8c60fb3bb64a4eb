#include "city/scene/ZNRtsCameraController.h"
#include "tests/support/FullCity.h"
#include "tests/support/OnTheMap.h"
#include "tests/tour/Tour.h"

// All buildings at once, from afar and from near. Stops that need a young city come before.
TOUR_STOP(FullCity) {
    tour.GiveFullCity();
    tour.Start();
    tour.TakePicture("the full city");
    tour.Tap("offersFold");
    tour.Wait(0.3);
    tour.TakePicture("its offers");
    tour.Tap("offersFold");
    const auto camera = ZNRtsCameraController::Instance();
    camera->FocusAtLocation({0, 0, 4}, 60);
    tour.Wait(1.5);
    tour.TakePicture("from afar");
    camera->FocusAtLocation({-22, 0, -14}, 60);
    tour.Wait(1.5);
    tour.TakePicture("the wall around it");
    for (const auto& [name, place] : {std::pair("the south", Vector3(0, 0, -14)),
                                      {"the west", Vector3(-22, 0, 6)},
                                      {"the east", Vector3(22, 0, 6)},
                                      {"the north", Vector3(0, 0, 22)}}) {
        camera->FocusAtLocation(place, 40);
        tour.Wait(1.5);
        tour.TakePicture(name);
    }
}

// The city as it stands after so many days, in the season of the sun and in that of the night.
TOUR_STOP(YearOfTheCity) {
    for (const auto& [day, ship, plots] :
         {std::tuple(1, 5, 8), {7, 11, 24}, {30, 19, 40}, {100, 28, 60}, {300, 35, 60}, {450, 40, 60}}) {
        for (const auto& [block, row] :
             std::span(FullCity::kBuildings).first(std::min<size_t>(plots, std::size(FullCity::kBuildings)))) {
            const int type = row / 100;
            const bool isGrowing = row % 100 > 1 || (type > 10 && type < 24);
            tour.GiveBuilding(block, type, isGrowing ? ship : 1);
        }
        day == 1 ? tour.Start() : tour.Restart();
        tour.BackToMainScreen();
        tour.Wait(1);
        tour.TakePicture(fmt::format("day {}", day));
        ZNRtsCameraController::Instance()->FocusAtLocation({0, 0, 4}, 60);
        tour.Wait(1.5);
        tour.TakePicture(fmt::format("day {} from afar", day));
    }
    ZNRtsCameraController::Instance()->FocusAtLocation({-22, 0, 22}, 44);
    tour.Wait(1.5);
    tour.TakePicture("the latest quarter");
    constexpr int kNight = 152;
    tour.Change([](server::Player& player) {
        const auto now = static_cast<int32_t>(player.Now());
        player.Get<Msg::BuffList>().buffList.push_back(MakeRef<Msg::Buff>(Msg::Buff{kNight, now, now + 36'000}));
    });
    tour.Restart();
    tour.BackToMainScreen();
    ZNRtsCameraController::Instance()->FocusAtLocation({0, 0, 4}, 60);
    tour.Wait(2.5);
    tour.TakePicture("a night after a year");
    OnTheMap::FlyOut(tour);
    tour.TakePicture("the map in that night");
}

// Citizens from near, on the first day and in a large city.
TOUR_STOP(Citizens) {
    const auto look = [&](const char* name, Vector3 place) {
        ZNRtsCameraController::Instance()->FocusAtLocation(place, 18);
        tour.Wait(1.6);
        tour.TakePicture(name);
    };
    tour.Start();
    look("at the kitchen", {-5, 0, -6});
    look("at the washing lines", {3, 0, -5});
    look("at a ball game", {11, 0, -5});
    tour.GiveFullCity();
    tour.Restart();
    look("before the hospital", {-6, 0, -8});
    look("before the barracks", {-14, 0, -8});
    look("before the market", {2, 0, -10});
    tour.GiveShipLevel(22);
    tour.Restart();
    look("in the park", {-1, 0, 13});
}
