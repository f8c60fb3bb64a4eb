#include "tests/tour/Tour.h"

// What stands at the edges of the world map.
TOUR_STOP(MapTools) {
    tour.Start();
    tour.Tap("world button");
    tour.WaitFor("city button");
    tour.Wait(3);
    const std::pair<const char*, const char*> tools[] = {{"favourites", "favourite places"},
                                                         {"overview", "the whole world"},
                                                         {"place", "going to a place"},
                                                         {"search", "searching"}};
    for (const auto& [button, picture] : tools) {
        tour.Tap(button);
        tour.Wait(1.5);
        tour.TakePicture(picture);
        tour.Back();
    }
}
