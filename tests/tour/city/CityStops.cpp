#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockStatus.h"
#include "city/screen/FeastUI.h"
#include "net/ModelManager.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

TOUR_STOP(RingMenu) {
    tour.Start();
    tour.Change([](server::Player& rich) {
        rich.Get<Msg::ResourceInfo>().resources.assign(5, 40'000);
        rich.Get<Msg::ResourceInfo>().money = 5'000;
    });
    tour.TapPlot(1);
    tour.TakePicture("what can be done with the main ship");
    tour.Tap("Upgrade");
    tour.Wait(1.5);
    tour.TakePicture("upgrading the main ship");
    tour.Tap("close");
    tour.Wait(1.5);
}

TOUR_STOP(BuildingWindows) {
    tour.GiveShipLevel(2);
    tour.Start();
    tour.TapPlot(1);
    tour.Tap("Details");
    tour.Wait(1);
    tour.TakePicture("what the levels of the main ship give");
    tour.Tap("close");
    tour.Wait(1);
    tour.TapPlot(1);
    tour.Tap("Growth");
    tour.Wait(1);
    tour.TakePicture("the road of the main ship's levels");
    tour.Tap("First lights");
    tour.Wait(1);
    tour.TakePicture("the gift of a level");
    tour.Tap("ShipGrowthDetail_win(Clone)/close");
    tour.Wait(1);
    tour.Tap("close");
    tour.Wait(1);
    tour.TapObject(&SceneObject::FindComponent<BlockStatus>()->Owner());
    tour.Wait(1);
    tour.TakePicture("new land");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(Monument) {
    constexpr int kPlot = 14, kType = 28;
    tour.GiveRiches();
    tour.GiveFullCity();
    tour.GiveShipLevel(30);
    tour.GiveBuilding(kPlot, kType, /*level=*/5);
    tour.Start();
    tour.TapPlot(kPlot);
    tour.Wait(1);
    tour.TakePicture("the monument of a large city");
    tour.Tap("Upgrade");
    tour.Wait(1);
    tour.TakePicture("what its next level takes and brings");
    tour.BackToMainScreen();
    tour.GiveBuilding(kPlot, kType, /*level=*/30);
    tour.Restart();
    tour.TapPlot(kPlot);
    tour.Wait(1);
    tour.TakePicture("the monument is complete");
}

// The rarest great moments.
TOUR_STOP(Feasts) {
    constexpr int kPlot = 14, kMonument = 28, kLastLevel = 30;
    tour.GiveRiches();
    tour.GiveFullCity();
    tour.GiveShipLevel(kLastLevel);
    tour.GiveBuilding(kPlot, kMonument, kLastLevel - 1);
    tour.Change([](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 1'000'000; });
    tour.Start();
    tour.BackToMainScreen();
    tour.TapPlot(kPlot);
    tour.Tap("Upgrade");
    tour.Tap("finishNowBtn");
    tour.Tap("costGroup");
    tour.WaitForWindow(FeastUI::kName);
    tour.Wait(3);
    tour.TakePicture("the monument is finished");
    tour.BackToMainScreen();
    tour.Pass(8 * 86400);
    tour.Restart();
    tour.BackToMainScreen();
    tour.Tap("bag button");  // in the morning, news waits until the player has opened something
    tour.BackToMainScreen();
    tour.WaitForWindow(FeastUI::kName);
    tour.Wait(3);
    tour.TakePicture("a season begins");
}

TOUR_STOP(Rampart) {
    tour.Start();
    tour.Change([](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.CurDefence = wall.MaxDefence / 3;
    });
    tour.TapPlot(2);
    tour.TakePicture("what can be done with the rampart");
    tour.Tap("Defence");
    tour.Wait(1);
    tour.TakePicture("a damaged rampart");
    tour.Tap("close");
    tour.Wait(1);
    tour.Change([](server::Player& poor) {
        poor.Get<Msg::ResourceInfo>().money = 1;
        auto& wall = poor.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        wall.EndBurnTime = static_cast<int32_t>(poor.Now()) + 1800;
    });
    tour.TapPlot(2);
    tour.Tap("Defence");
    tour.Wait(1);
    tour.TakePicture("a fire that is too dear to put out");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(NewBuilding) {
    tour.Start();
    const int block = Model<BuildingInfoModel>()->ChooseFreeBuildBlock();
    tour.TapPlot(block);
    tour.TakePicture("what can be built on a plot");
    tour.Tap("Build_btn");
    tour.Wait(1.5);
    tour.TakePicture("a new building");
    tour.Tap("finishNowBtn");
    tour.Wait(0.8);
    tour.TakePicture("its builders at work");
}

TOUR_STOP(BusyBuilders) {
    constexpr int rampart = 2, barracks = 20;
    tour.GiveShipLevel(9);
    tour.GiveBuilding(barracks, BuildType::Assault, 8);
    tour.GiveRiches();
    tour.Start();
    tour.TapPlot(barracks);
    tour.Tap("Upgrade");
    tour.Tap("startFinishBtn");
    tour.WaitUntilGone("startFinishBtn");
    tour.Wait(1);
    tour.TapPlot(rampart);
    tour.Tap("Upgrade");
    tour.Wait(1.5);
    tour.TakePicture("upgrading while the builders work");
    tour.Tap("close");
    tour.Wait(1.5);
}

TOUR_STOP(MovingABuilding) {
    tour.GiveBuilding(20, BuildType::Assault);
    tour.Start();
    const auto city = Model<BuildingInfoModel>();
    const int block = city->GetBlockIdByType(BuildType::Assault);
    tour.TapPlot(block);
    tour.Tap("Details");
    tour.Wait(1);
    tour.TakePicture("details of a barracks");
    tour.Tap("moveGo");
    tour.Wait(1);
    tour.TakePicture("where it can be moved");
    tour.Tap("close");
    tour.Wait(1);
}
