#include "engine/content/Scenes.h"
#include "tests/tour/Tour.h"

// All that the engine can do. It is no part of the game, but a fault of the engine is seen here first.
TOUR_STOP(Gallery) {
    Scenes::Current().Load("Gallery");
    tour.Wait(3);  // until smoke and sparks are under way
    tour.TakePicture("gallery");
}

TOUR_STOP(Controls) {
    Scenes::Current().Load("Controls");
    tour.WaitFor("Main button");
    tour.TakePicture("controls");

    tour.Tap("Off");
    tour.Tap("Tab 2");
    tour.Drag("Volume/handle", "Volume");
    tour.Type("HeroName", "Ada");
    tour.ScrollTo("Line 9", "List");
    tour.Tap("Language");
    tour.Wait(0.5);
    tour.TakePicture("controls in use");
    tour.Tap("Deutsch");
}
