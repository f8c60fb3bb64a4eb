#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "server/city/Bag.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

static void Close(Tour& tour) {
    tour.Tap("close");
    tour.Wait(1);
}

static void Open(Tour& tour, std::string_view window, const Values& parameters, const char* picture) {
    UIManager::CloseAllUi();
    tour.Wait(1);
    UIManager::OpenMenuUI(window, parameters);
    tour.Wait(1);
    tour.TakePicture(picture);
}

// What the player holds, and what some of it does.
TOUR_STOP(Bag) {
    tour.Start();
    UIManager::CloseAllUi();
    tour.Wait(1);
    Engine::Get<ServerBeside>().server->Change(Model<PlayerInfoModel>()->GetPlayerInfo()->uid,
                                               [](server::Player& player) {
                                                   for (const auto& [item, count] : std::map<int, int>{{5005002, 3},
                                                                                                       {5005008, 1},
                                                                                                       {5002103, 12},
                                                                                                       {5002205, 2},
                                                                                                       {5003010, 2},
                                                                                                       {5003021, 1},
                                                                                                       {5003040, 1},
                                                                                                       {5003051, 6},
                                                                                                       {5006012, 25},
                                                                                                       {5006033, 4},
                                                                                                       {5003001, 3}})
                                                       server::Bag(player).Give(item, count);
                                               });
    tour.Wait(1);
    tour.TakePicture("new things in the bag");
    tour.Tap("bag button");
    tour.Wait(1);
    tour.TakePicture("bag");
    tour.Tap("Others");
    tour.Wait(1);
    tour.Tap("Bag_cell(Clone)#3");
    tour.Wait(0.5);
    tour.TakePicture("a chest");
    tour.Tap("useBtnGo");
    tour.Wait(1);
    tour.TakePicture("what was in it");
    tour.Tap("ItemInfoData_cell(Clone)");
    tour.Wait(0.6);
    tour.TakePicture("what an item is good for");
    tour.Tap("ShowItemInfo_tips(Clone)");
    tour.Wait(0.6);
    tour.Tap("Take");
    tour.Wait(0.7);
    tour.TakePicture("it flies into the bag");
    tour.Wait(3);
    Close(tour);
}

TOUR_STOP(Boosts) {
    tour.Start();
    Open(tour, UIName::UI_CityBuff, {}, "boosts");
    tour.Tap("Use");
    tour.Wait(1);
    tour.TakePicture("items for a boost");
    tour.Tap("useBtn");
    tour.Wait(1.5);
    tour.TakePicture("a boost works");
    Close(tour);
    tour.TakePicture("boosts on the main screen");
}

TOUR_STOP(Vip) {
    tour.Start();
    Open(tour, UIName::UI_VIP, {}, "VIP");
    tour.Tap("vipBtn");
    tour.Wait(1);
    tour.TakePicture("points for the VIP level");
    tour.Tap("useBtn");
    tour.Wait(2.5);
    tour.TakePicture("a higher VIP level");
    UIManager::CloseAllUi();
    tour.Wait(1);
    UIManager::OpenPopupByName(UIName::UI_QuickPuchaseResource, {"", 90'000, 1, "", ""});
    tour.Wait(1);
    tour.TakePicture("buying what is missing");
    Close(tour);
}
