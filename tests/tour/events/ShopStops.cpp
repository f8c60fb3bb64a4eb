#include "tests/tour/Tour.h"

// The player goes through the shop's tabs.
TOUR_STOP(Shop) {
    tour.GiveRiches();
    tour.Start();
    tour.Tap("Shop");
    for (const std::string tab : {"Crystals", "Packs", "Today", "Items"}) {
        tour.Tap("points/" + tab);
        tour.Wait(1);
        tour.TakePicture("shop-" + tab);
    }
    tour.Tap("loopScrollRectHot/buy");
    tour.Wait(1);
    tour.TakePicture("shop-amount");
}
