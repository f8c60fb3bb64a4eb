#include "core/OvrenEventManager.h"
#include "engine/device/Screen.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player has just arrived in the city.
TOUR_STOP(MainScreen) {
    tour.Start();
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

// The buttons that appear on the main screen in the first hours.
TOUR_STOP(GrowingMainScreen) {
    tour.Start();
    for (int ship = 1; ship <= 6; ++ship) {
        tour.GiveShipLevel(ship);
        tour.Wait(2);
        tour.BackToMainScreen();
        tour.Wait(1);
        tour.TakePicture(fmt::format("main screen with ship {}", ship));
    }
}

TOUR_STOP(UsingItems) {
    tour.GiveShipLevel(10);
    tour.Start();
    tour.Tap("taskTipsGo");
    tour.Wait(2);
    tour.TakePicture("the task leads to a plot");
    tour.BackToMainScreen();
    tour.Tap("payBuild");
    tour.Wait(1);
    tour.TakePicture("a second crew");
    tour.Tap("close");
    tour.Wait(1);
    tour.TapPlot(1);
    tour.Tap("Output");
    tour.Wait(1);
    tour.TakePicture("output");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(Resources) {
    tour.GiveFullCity();
    tour.Start();
    tour.Tap("resource#1");
    tour.Wait(1);
    tour.TakePicture("where crystals come from");
    tour.Back();
    tour.Wait(1);
    tour.Tap("resource#2");
    tour.Wait(1);
    tour.TakePicture("resources");
    tour.Tap("close");
    tour.Wait(1);
    tour.Tap("about resources");
    tour.Wait(1);
    tour.TakePicture("where resources come from");
    tour.Tap("close");
    tour.Wait(1);
    tour.Tap("resource#3");
    tour.Wait(1);
    tour.TakePicture("energy, and what the troops eat");
    tour.Tap("close");
    tour.Wait(1);
}

TOUR_STOP(SpeedUp) {
    tour.Start();
    Engine::Get<ServerBeside>().server->Change(
        Model<PlayerInfoModel>()->GetPlayerInfo()->uid, [](server::Player& player) {
            const auto now = player.Now() - 600;
            player.Get<Msg::UpgradeBuildingList>().jobList.push_back(MakeRef<Msg::Job>(Msg::Job{
                .id = 102, .jobType = 2, .starTimeTS = now, .blockId = 1, .needTime = 7200, .preNeedTime = 7200}));
        });
    tour.Wait(1);
    tour.BackToMainScreen();
    tour.Wait(1);
    tour.TakePicture("a crew at work");
    tour.Tap("freeBuild");
    tour.Tap("Speed up");
    tour.Wait(1);
    tour.TakePicture("speeding up");
    tour.Tap("batchBtn");
    tour.Wait(1);
    tour.TakePicture("using several");
    tour.Tap("canUse");
    tour.Wait(1.5);
    tour.TakePicture("less time is left");
    tour.Tap("SpeedDetailBtn");
    tour.Wait(1);
    tour.TakePicture("what one tap would use");
    tour.Back();
    tour.Tap("speedBtn");
    tour.Wait(1.5);
    tour.TakePicture("what fits best");
}

// The main screen with all buttons, on screens of other shapes, and from right to left.
TOUR_STOP(FullMainScreen) {
    tour.GiveShipLevel(10);
    tour.Start();
    tour.BackToMainScreen();
    tour.Wait(1);
    Engine::Get<ServerBeside>().server->Change(
        Model<PlayerInfoModel>()->GetPlayerInfo()->uid, [](server::Player& player) {
            player.Get<Msg::ResourceInfo>().resources = {0, 1'234'567, 987'654, 45'600, 7'890};
            for (const auto& [id, type] : {std::pair("a", 1), {"b", 4}})
                player.Push(Msg::RaderInfo{
                    .raderType = type, .starTime = player.Now() - 100, .needTime = 400 * type, .marchId = id});
            for (const int buff : {2, 3, 9, 10, 11}) {
                const auto now = static_cast<int32_t>(player.Now());
                player.Get<Msg::BuffList>().buffList.push_back(
                    MakeRef<Msg::Buff>(Msg::Buff{buff, now - buff, now + 36'000}));
            }
        });
    tour.Wait(1.2);
    tour.TakePicture("everything on the main screen");
    tour.Tap("buffBg");
    tour.Wait(0.6);
    tour.TakePicture("what helps the player");
    tour.Tap("HaveBuff_tips(Clone)");
    tour.Wait(0.6);
    tour.Tap("SecHeroNew");
    tour.Wait(1.2);
    tour.TakePicture("the gift of the second day");
    tour.Tap("close");
    tour.Wait(12);
    tour.TakePicture("a finger shows the task");
    const auto tryShapes = [&](const char* language) {
        for (const auto& [shape, size] : {std::pair("phone", Vector2(2400, 1080)), {"tablet", Vector2(2048, 1536)}}) {
            Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
            tour.Wait(1);
            tour.TakePicture(fmt::format("a {} in {}", shape, language));
        }
    };
    tryShapes("English");
    for (const char* button : {"portrait", "Settings", "Language", "العربية", "Save"}) tour.Tap(button);
    tour.Wait(2);
    tryShapes("Arabic");
}
