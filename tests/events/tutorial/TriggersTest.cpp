// What makes a guide begin, or wait.
#include "events/tutorial/OvrenTaskManager.h"
#include "tests/events/tutorial/TutorialTest.h"
#include "tests/support/LandPlayer.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr int kAllianceGuide = 701, kHeroGuide = 703, kReportGuide = 704;

bool HasSeen(int guide) { return Model<PlayerInfoModel>()->IsHaveGuide(guide); }

TEST_F(TutorialTest, AGuideOfTheShipWaitsUntilThePlayerIsInTheCity) {
    GiveShipLevel(4);
    Start();
    // The call names level 7 while the ship has level 4, so no guide may begin here.
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(1, 7);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide()) << "the ship is not that large";

    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
    // Level 4 fits now, but the bag covers the city. The guide is held back without being marked
    // as seen, and begins once Back closes the window.
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(1, 4);
    // Gives a guide that wrongly began the time to show itself; checked at once, its absence would
    // prove little.
    Wait(2);
    EXPECT_FALSE(HasSeen(kAllianceGuide));

    Back();
    WaitFor(Word("Dialogue.9011.1"));
    // The server has the guide while its first words are still on screen, before Skip, and has it
    // a single time.
    EXPECT_EQ(std::ranges::count(OnServer<Msg::GuidTypeData>().guidType, kAllianceGuide), 1);
    Tap("Skip");
    WaitForHand();
}

TEST_F(TutorialTest, AMemberIsNotToldWhereToFindAlliances) {
    GiveShipLevel(4);
    LandPlayer(*this).GiveAlliance();
    Start();
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(1, 4);
    // For a member the guide is marked as seen without running.
    EXPECT_TRUE(HasSeen(kAllianceGuide));
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
}

TEST_F(TutorialTest, AWindowBeginsItsGuideOnlyWhileAllElseFits) {
    Start();
    Tap("Mail");
    WaitForWindow(UIName::UI_Mail);
    EXPECT_FALSE(HasSeen(kReportGuide));

    GiveShipLevel(2);
    Restart();
    Tap("Mail");
    WaitFor(Word("Guide.Reports"));
    EXPECT_TRUE(HasSeen(kReportGuide));
}

TEST_F(TutorialTest, ABuildingThatCanBeOpenedNextBeginsItsGuide) {
    constexpr int kNextBuildingGuide = 199, kOpenedGuide = 104;  // of the same building
    Start();
    Model<PlayerInfoModel>()->IsStartGuideByUnlockPreBuild();
    EXPECT_TRUE(HasSeen(kNextBuildingGuide));
    EXPECT_FALSE(HasSeen(kOpenedGuide));
}

// Each growth of the player's power brings a new record of the player.
TEST_F(TutorialTest, ALevelOfThePlayerBeginsItsGuideOnce) {
    const auto growStronger = [this] {
        Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().FightPower += 100; });
        Wait(1);
    };
    Start();
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().level = 6; });
    WaitFor(Word("Guide.TrainHeroes"));
    EXPECT_TRUE(HasSeen(kHeroGuide));
    growStronger();
    WaitForHand();
    Tap("HeroBtn");
    WaitForWindow(UIName::UI_HeroList);
    // The level stays at 6, so this record, which arrives while the guide has led him into a
    // window, must not begin the guide again.
    growStronger();
    Back();
    WaitForWindow(UIName::UI_PlayerLevelUp_fulltips);
    Back();
    Wait(5);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    EXPECT_EQ(CountSent(RouteName::FinishGuideType), 1);
}

TEST_F(TutorialTest, AGuideOfALevelThatWaitsIsNotAddedAgain) {
    Start();
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
    // Both records carry level 6, and the growing power makes them differ. The guide can't begin
    // behind the bag, so the second record meets one that already waits.
    for (const int power : {100, 200}) {
        Change([power](server::Player& player) {
            player.Get<Msg::PlayerInfo>().level = 6;
            player.Get<Msg::PlayerInfo>().FightPower += power;
        });
        Wait(1);
    }
    const auto player = Model<PlayerInfoModel>();
    // Taking the waiting guide removes it: the first call returns it and the second finds nothing.
    // A duplicate would come out at the second call.
    EXPECT_TRUE(player->StartStackGuide().Is<TaskParameterEntity>());
    EXPECT_FALSE(player->StartStackGuide().Is<TaskParameterEntity>());
}

}  // namespace
