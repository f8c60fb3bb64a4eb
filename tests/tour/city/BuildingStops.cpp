#include "city/scene/ZNRtsCameraController.h"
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
