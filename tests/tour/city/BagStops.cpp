#include "tests/tour/Tour.h"

static void TapAndLook(Tour& tour, const char* element, const char* picture, double seconds = 1) {
    tour.Tap(element);
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

// What the player holds, and what some of it does.
TOUR_STOP(Bag) {
    tour.Start();
    const std::map<int, int> items = {{5005002, 3}, {5005008, 1}, {5002103, 12}, {5002205, 2},  {5003010, 2},
                                      {5003021, 1}, {5003040, 1}, {5003051, 6},  {5006012, 25}, {5006033, 4}};
    for (const auto& [item, count] : items) tour.GiveItem(item, count);
    tour.Wait(1);
    TapAndLook(tour, "bag button", "bag");
    tour.Tap("Others");
    for (int cell = 2; !tour.Sees("Supplies"); ++cell) tour.Tap(fmt::format("Bag_cell(Clone)#{}", cell));
    tour.TakePicture("a chest");
    TapAndLook(tour, "useBtnGo", "what was in it");
    TapAndLook(tour, "Item5_cell(Clone)", "what an item is good for");
    tour.Tap("NameText");
    TapAndLook(tour, "take", "it flies into the bag", 0.7);
}

// What is left over can be sold on some days.
TOUR_STOP(Leftovers) {
    for (const int item : {5003030, 5003032, 5003033}) tour.GiveItem(item, 3);
    tour.Start();
    tour.Pass(3 * 86'400 + 60);
    tour.Tap("bag button");
    tour.Wait(1);
    TapAndLook(tour, "War", "leftovers");
}

TOUR_STOP(Boosts) {
    tour.GiveItem(5003010);
    tour.Start();
    TapAndLook(tour, "boosts", "boosts");
    TapAndLook(tour, "OpenaBuffBtn", "items for a boost");
    TapAndLook(tour, "canUse", "a boost works");
    tour.BackToMainScreen();
    TapAndLook(tour, "buffBg", "boosts on the main screen");
}

TOUR_STOP(Vip) {
    tour.GiveItem(5003051, 6);
    tour.Start();
    TapAndLook(tour, "vipGo", "VIP");
    TapAndLook(tour, "vipBtn", "points for the VIP level");
    TapAndLook(tour, "useBtn", "a higher VIP level", 2.5);
    TapAndLook(tour, "batchBtn", "several at once");
    tour.BackToMainScreen();
    TapAndLook(tour, "about resources", "the resources");
}
