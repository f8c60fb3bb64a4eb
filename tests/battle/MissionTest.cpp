#include <gtest/gtest.h>

#include "engine/content/Scenes.h"
#include "engine/input/AutoPlayer.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

// A new player goes from his city into the first mission, wins it, and stands before the next one.
TEST(MissionTest, TheWayIntoABattleAndBack) {
    Engine engine;
    Clock::SetManual(1'767'258'000);
    LocalizationMgr::StartLoad();
    Engine::Get<ServerBeside>();
    Scenes::Current().Load("Loading");
    AutoPlayer player;
    player.patience = 120;  // as long as a battle
    player.WaitUntil([] { return Scenes::Current().ActiveName() == "MainPlain"; }, "the city");
    player.Wait(5);
    UIManager::CloseAllUi();

    player.Tap("Missions");
    player.Tap("The crater's rim");
    player.Tap("Fight");
    player.Tap("Maren Voss");
    player.Tap("Joric Pell");
    player.Tap("Into battle");
    player.Tap("Skip");  // what they say before
    player.WaitUntilGone("Skip");
    player.Tap("Skip");  // and when they have won
    player.Tap("Confirm");
    player.WaitFor("The landing field");
    const auto campaign = Model<ChapterModel>();
    EXPECT_EQ(campaign->GetCurrentExpeditionId(), 102);
    EXPECT_GT(campaign->CountStars(101), 0);
    ModelManager::GetInstance().UnRegisterModel();
}
