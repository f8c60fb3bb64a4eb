/*
 * Visits the main screen and some windows a new player meets there, taking a picture at each step.
 * Besides taps, the stops call UIManager::OpenMenuUI directly, which brings up a window without
 * playing up to the point where the game would offer it. UsingItems closes each such window before
 * it opens the next, so that the following tap on "close" has one window to aim at.
 */
#include "Tour.h"
#include "msg/building.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/ServerBeside.h"
#include "ui/UIManager.h"

// The player has just arrived in his city.
TOUR_STOP(30, MainScreen) {
    tour.WaitFor("playerGo");
    tour.Wait(1);
    tour.TakePicture("main screen");
    tour.Wait(60);
    tour.Tap("onlineGo");
    tour.Wait(1);
    tour.TakePicture("supply capsule");
    tour.Tap("button_get");
    tour.Wait(0.8);
    tour.TakePicture("reward");
    tour.WaitUntilGone("GetRewardsTips");
}

TOUR_STOP(41, UsingItems) {
    tour.Tap("taskTipsGo");
    tour.Wait(2);
    tour.TakePicture("the task leads to a plot");
    UIManager::OpenMenuUI(UIName::UI_OpenVipBuildingQueue_win);
    tour.Wait(1);
    tour.TakePicture("a second crew");
    tour.Tap("close");
    tour.Wait(1);
    UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {1, 90'000});
    tour.Wait(1);
    tour.TakePicture("metal is missing");
    tour.Tap("close");
    tour.Wait(1);
    UIManager::OpenMenuUI(UIName::UI_ProductionDetails);
    tour.Wait(1);
    tour.TakePicture("output");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(40, Resources) {
    tour.Tap("resource#2");
    tour.Wait(1);
    tour.TakePicture("resources");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(42, SpeedUp) {
    // The job is written into the player's state on the server instead of being started by taps.
    // It began 600 before now and needs 7200, so 6600 is left for the speed-ups below to work on.
    Engine::Get<ServerBeside>().server->Change(
        Model<PlayerInfoModel>()->GetPlayerInfo()->uid, [](server::Player& player) {
            const auto now = player.Now() - 600;
            player.Get<Msg::UpgradeBuildingList>().jobList.push_back(MakeRef<Msg::Job>(Msg::Job{
                .id = 102, .jobType = 2, .starTimeTS = now, .blockId = 1, .needTime = 7200, .preNeedTime = 7200}));
        });
    tour.Wait(1);
    // Clears the screen first, so that the picture shows the job and not a window over it.
    UIManager::CloseAllUi();
    tour.Wait(1);
    tour.TakePicture("a crew at work");
    UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {1});
    tour.Wait(1);
    tour.TakePicture("speeding up");
    tour.Tap("batchBtn");
    tour.Wait(1);
    tour.TakePicture("using several");
    tour.Tap("canUse");
    tour.Wait(1.5);
    tour.TakePicture("less time is left");
    tour.Tap("speedBtn");
    tour.Wait(1.5);
    tour.TakePicture("what fits best");
}
