/*
 * Shows the city, the menus around its buildings and the windows they open. The first stop logs in
 * to the local server, makes the player rich and loads the city's scene. The others load no scene
 * themselves: they need a city on the screen and reach its buildings by block number. Most of them
 * close what they opened, so that the next tap meets the city again.
 */
#include "LocalGame.h"
#include "Tour.h"
#include "city/BuildingInfoModel.h"
#include "city/CityManager.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "server/GameServer.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

// Calls the land's own handler instead of touching the screen, so no screen position is needed.
// The wait gives the menu time to open.
static void TapBlock(Tour& tour, int block) {
    CityManager::GetInstance()->GetMainPlainLandByBlockId(block)->HandleTap();
    tour.Wait(1.2);
}

TOUR_STOP(200, City) {
    LocalizationMgr::StartLoad();
    if (!UIManager::Instance()) Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate();
    LocalGame::Enter("tour");
    // Done before the scene loads, so the city opens with these amounts. assign replaces the whole
    // list by five entries of 40,000.
    LocalGame::Server().Change(LocalGame::Player(), [](server::Player& rich) {
        rich.Get<Msg::ResourceInfo>().resources.assign(5, 40'000);
        rich.Get<Msg::ResourceInfo>().money = 5'000;
    });
    Scenes::Current().Load("MainPlain");
    // The manager is tested first because this is asked repeatedly, also before the scene has
    // created one.
    tour.WaitUntil([] { return CityManager::GetInstance() && CityManager::GetInstance()->IsLoadCityFinish(); },
                   "the city is there");
    UIManager::OpenMenuUI(UIName::UI_TopBar);
    tour.Wait(2);
    tour.TakePicture("city");
}

TOUR_STOP(210, RingMenu) {
    TapBlock(tour, 1);
    tour.TakePicture("what can be done with the main ship");
    tour.Tap("Upgrade");
    tour.Wait(1.5);
    tour.TakePicture("upgrading the main ship");
    tour.Tap("backBtn");
    tour.Wait(1.5);
}

TOUR_STOP(215, BuildingWindows) {
    TapBlock(tour, 1);
    tour.Tap("Details");
    tour.Wait(1);
    tour.TakePicture("what the levels of the main ship give");
    tour.Tap("close");
    tour.Wait(1);
    // Opened by hand with its parameter, as no upgrade takes place in this stop.
    UIManager::OpenMenuUI(UIName::UI_ShipLevelUp_fulltips, {3});
    tour.Wait(1);
    tour.TakePicture("the main ship has grown");
    tour.Tap("levelText");
    tour.Wait(1);
    UIManager::OpenMenuUI(UIName::UI_UnlockBlock, {24});
    tour.Wait(1);
    tour.TakePicture("new land");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(217, Rampart) {
    // The server's wall is lowered before the window opens, so there is damage to show: of 900
    // points, 300 would be left.
    LocalGame::Server().Change(LocalGame::Player(), [](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.CurDefence = wall.MaxDefence / 3;
    });
    TapBlock(tour, 2);
    tour.TakePicture("what can be done with the rampart");
    tour.Tap("Defence");
    tour.Wait(1);
    tour.TakePicture("a damaged rampart");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(220, NewBuilding) {
    // Asks the model for a free plot, so the stop does not depend on which ones are already built
    // on.
    const int block = Model<BuildingInfoModel>()->ChooseFreeBuildBlock();
    TapBlock(tour, block);
    tour.TakePicture("what can be built on a plot");
    tour.Tap("Build_btn");
    tour.Wait(1.5);
    tour.TakePicture("a new building");
    tour.Tap("startFinishBtn");
    tour.Wait(1.5);
    tour.TakePicture("work begins");
    // The button has to be gone before the next tap, which is meant for the main ship.
    tour.WaitUntilGone("startFinishBtn");
    tour.Wait(1);
    TapBlock(tour, 1);
    tour.Tap("Upgrade");
    tour.Wait(1.5);
    tour.TakePicture("upgrading while the builders work");
    tour.Tap("backBtn");
    tour.Wait(1.5);
}

TOUR_STOP(230, MovingABuilding) {
    const auto city = Model<BuildingInfoModel>();
    const int block = city->GetBlockIdByType(BuildType::Assault);
    TapBlock(tour, block);
    tour.Tap("Details");
    tour.Wait(1);
    tour.TakePicture("details of a barracks");
    tour.Tap("moveGo");
    tour.Wait(1);
    tour.TakePicture("where it can be moved");
    tour.Tap("close");
    tour.Wait(1);
}
