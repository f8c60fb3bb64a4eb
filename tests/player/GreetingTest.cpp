#include "player/NoticeModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIName.h"

namespace {

using GreetingTest = GameTest;

TEST_F(GreetingTest, AfterANightItSaysWhatHasHappened) {
    constexpr int kMine = 101, kReactor = 102;
    GiveRiches();
    GiveShipLevel(6);
    GiveBuilding(kMine, BuildType::MineralFactory, 3);
    GiveBuilding(kReactor, BuildType::Refined, 3);
    Start();
    EXPECT_FALSE(Model<NoticeModel>()->isForce) << "the first login";
    EXPECT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}).errorCode, 0);
    Quit();
    Clock::Advance(22 * 3600);
    Launch();
    ReachCity();
    WaitForWindow(UIName::UI_NoticeInGame_win);
    WaitFor("While you were away");
    EXPECT_THAT(Model<NoticeModel>()->GetNotices().front()->notice->content,
                testing::AllOf(testing::HasSubstr("Metal Mine, level 4"), testing::HasSubstr("K metal"),
                               testing::HasSubstr("my bag is packed")));
    Restart();
    EXPECT_FALSE(Model<NoticeModel>()->isForce) << "the player was away for a moment only";
}

}  // namespace
