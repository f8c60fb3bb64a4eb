#include "Tour.h"
#include "engine/content/Scenes.h"

// All that the engine can draw; not a part of the game, but the place to see a fault of the engine first.
TOUR_STOP(0, Gallery) {
    Scenes::Current().Load("Gallery");
    tour.Wait(3);  // until smoke and sparks are under way
    tour.TakePicture("gallery");
}
