#include "events/activities/ActivityModel.h"
#include "server/player/Strength.h"
#include "tests/support/GameTest.h"
#include "tests/support/NumberIn.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

namespace {

constexpr int kSwarmEvent = 7, kUntilItIsListed = 4 * 86400;

class SwarmEventTest : public GameTest {
protected:
    void StartTheDayBefore() {
        GiveShipLevel(4);
        war.Enlist();
        Start();
        Pass(kUntilItIsListed);
        BackToMainScreen();
    }
    void PassUntilItBegins(int secondsBefore) {
        Pass(Model<ActivityModel>()->GetActivityInfo(kSwarmEvent)->startTime - secondsBefore -
             OvrenUtils::GetCurrentSeverTime());
    }
    int OwnPoints() {
        war.OpenSwarmEvent();
        Tap("ranking");
        WaitForWindow(UIName::UI_BossGroupRank);
        Wait(0.2);
        const int points = NumberIn(TextOf("scoreText"));
        EXPECT_EQ(Find("rankScroll")->GetComponent<LoopScrollRect>()->totalCount, 100);  // as far as prizes go
        Back();
        return points;
    }

    WarPlayer war{*this};
};

TEST_F(SwarmEventTest, ItsPanelTurnsWhenItBegins) {
    StartTheDayBefore();
    // When another event ends, the window opens its first page. At the midnight before the third run, none does.
    Pass(6 * 86400);
    BackToMainScreen();
    EXPECT_NE(Ask<Msg::QuicklyFindResult>(RouteName::QuicklyFind, Msg::QuicklyFind{.level = 1, .type = 8}).errorCode,
              0);
    PassUntilItBegins(/*secondsBefore=*/20);
    BackToMainScreen();
    war.OpenSwarmEvent();
    EXPECT_TRUE(TextOf("countdownText").starts_with("Starts in"));
    EXPECT_FALSE(Sees("searchNormal"));
    Wait(20);
    EXPECT_TRUE(TextOf("doing/countdownText").starts_with("Ends in"));
    EXPECT_FALSE(Sees("rewardScroll"));
    EXPECT_EQ(TextOf("superPointsText"), "Points for each: 50");
}

TEST_F(SwarmEventTest, AKillBringsTheAllianceItsPoints) {
    StartTheDayBefore();
    PassUntilItBegins(0);
    BackToMainScreen();
    // Small talk, and news of a rally that a bot calls, would push the lines that are expected below out of the view.
    const auto quietBots = [](server::Player& player) {
        player.world.StopTimer("SmallTalk", 0, 0);
        player.world.StopTimer("NeighboursRally", player.uid, 0);
    };
    // He searches from the city and then from the map. A rally may only wound one, and the next may go to its
    // neighbour.
    int points = OwnPoints();
    for (int rallies = 0; points == 0; ++rallies) {
        ASSERT_LT(rallies, 3);
        Tap("searchNormal");
        Wait(5);
        Tap("MapButton.Details");
        WaitForWindow(UIName::UI_BossGroupDetail);
        Change(quietBots);
        Tap("attack");
        war.CallRally();
        war.FinishLeg();
        Pass(120);
        BackToMainScreen();
        points = OwnPoints();
    }
    EXPECT_EQ(points, 10);
    BackToMainScreen();
    Tap("chat button");
    Tap("Alliance");
    EXPECT_THAT(Describe(), testing::ContainsRegex("gift for each of us! Thank you, Commander [0-9]+, [A-Z]"))
        << "the alliance thanks all who came";
    EXPECT_THAT(Describe(), testing::ContainsRegex("A swarm is broken, .*Commander [0-9]+.*Commander [0-9]+"))
        << "an ally cheers";
}

TEST_F(SwarmEventTest, WithoutExperienceStaminaOrAllianceNoRallyIsCalled) {
    war.Enlist();
    Change([](server::Player& player) {
        player.Get<Msg::PlayerInfo>().monsterLv = 4;
        server::Strength(player, server::Strength::Marches).Spend(95);
    });
    war.GoToMap();
    const Msg::WPoint swarm = war.PutSwarm();
    OnTheMap::TapTile(*this, swarm);
    Tap("MapButton.Rally");
    WaitFor("Beat a husk of level 5 first.");
    OnTheMap::TapTile(*this, swarm);
    Tap("MapButton.Details");
    WaitForWindow(UIName::UI_BossGroupDetail);
    EXPECT_EQ(Find("costText")->GetComponent<Text>()->GetText(), "<color=#ff0000>10</color>");
    Tap("attack");
    Tap("ConfirmText");
    WaitForWindow(UIName::UI_AddExpeditionEnergy_win);
    Back();
    Change([](server::Player& player) { server::Alliance::Of(player).Part(player.uid); });
    Settle();
    Tap("attack");
    WaitFor(Word("Rally.NotInAlliance"));
}

}  // namespace
