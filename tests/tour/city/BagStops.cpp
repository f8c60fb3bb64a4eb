#include "rules/ItemId.h"
#include "tests/tour/Tour.h"

static void TapAndLook(Tour& tour, const char* element, const char* picture, double seconds = 1) {
    tour.Tap(element);
    tour.Wait(seconds);
    tour.TakePicture(picture);
}

// What the player holds, and what some of it does.
TOUR_STOP(Bag) {
    tour.Start();
    const std::map<int, int> items = {
        {ItemId::Supplies, 3},    {ItemId::LordsBox, 1},       {ItemId::Energy10K, 4'808}, {ItemId::Metal100K, 2},
        {ItemId::Shield8H, 2},    {ItemId::EnergyUp, 1},       {ItemId::NewName, 1},       {ItemId::VipPoints500, 6},
        {ItemId::HeroExp500, 25}, {ItemId::ShardOfQuality3, 4}};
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
    for (const int item : {ItemId::MoveBeginner, ItemId::Extinguisher, ItemId::RepairAllianceBuilding})
        tour.GiveItem(item, 3);
    tour.Start();
    tour.Pass(3 * 86'400 + 60);
    tour.Tap("bag button");
    tour.Wait(1);
    TapAndLook(tour, "War", "leftovers");
}

TOUR_STOP(Boosts) {
    tour.GiveItem(ItemId::Shield8H);
    tour.Start();
    TapAndLook(tour, "boosts", "boosts");
    TapAndLook(tour, "OpenaBuffBtn", "items for a boost");
    TapAndLook(tour, "canUse", "a boost works");
    tour.BackToMainScreen();
    TapAndLook(tour, "buffBg", "boosts on the main screen");
}

TOUR_STOP(Vip) {
    tour.GiveItem(ItemId::VipPoints500, 6);
    tour.Start();
    TapAndLook(tour, "vipGo", "VIP");
    TapAndLook(tour, "vipBtn", "points for the VIP level");
    TapAndLook(tour, "useBtn", "a higher VIP level", 2.5);
    TapAndLook(tour, "batchBtn", "several at once");
    tour.BackToMainScreen();
    TapAndLook(tour, "about resources", "the resources");
}
