#include "city/buildings/ship/ShiplevelUpUnlockUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/ZNRtsCameraController.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Scenes.h"
#include "gds/BuildingType.h"
#include "tests/support/FullCity.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// All buildings at once, from afar and from near. Stops that need a young city come before.
TOUR_STOP(FullCity) {
    tour.Start();
    FullCity::Build();
    ShiplevelUpUnlockUI::MarkSeen(12);  // no celebration lies over it
    tour.Wait(1);
    UIManager::CloseAllUi(/*closeNow=*/true);
    Scenes::Current().Load("MainPlain");
    tour.Wait(0.5);
    tour.WaitUntil([] { return CityManager::GetInstance() && CityManager::GetInstance()->IsFilled(); },
                   "the full city");
    tour.Wait(2);
    tour.TakePicture("the full city");
    const auto camera = ZNRtsCameraController::Instance();
    camera->FocusAtLocation({0, 0, 4}, 60);
    tour.Wait(1.5);
    tour.TakePicture("from afar");
    for (const auto& [name, place] : {std::pair("the south", Vector3(0, 0, -14)),
                                      {"the west", Vector3(-22, 0, 6)},
                                      {"the east", Vector3(22, 0, 6)},
                                      {"the north", Vector3(0, 0, 22)}}) {
        camera->FocusAtLocation(place, 40);
        tour.Wait(1.5);
        tour.TakePicture(name);
    }
}
