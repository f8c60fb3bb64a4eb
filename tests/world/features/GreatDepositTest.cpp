#include "tests/support/GameTest.h"
#include "tests/support/LandPlayer.h"
#include "tests/support/NumberIn.h"

class GreatDepositTest : public GameTest {
protected:
    GreatDepositTest() {
        land.Prepare();
        land.GiveAlliance();
        land.ClearGround();
        land.PutGreatDeposit(3, 2);
        player.GoToMap();
    }
    void LetGather(server::Player gatherer) {
        server::City(gatherer).SetLevelId(1, 112);
        MapSetup::Send(gatherer, Msg::MarchType::Collect, land.At(3, 2), 100);
    }
    void OpenDetails() {
        player.Visit(land.At(3, 2).Point());
        player.Choose("Details", UIName::UI_SuperGatherDetail);
    }

    LandPlayer land{*this};
    MarchPlayer player{*this};
};

TEST_F(GreatDepositTest, ThePlayerJoinsAnAllyLooksAtTheirTroopsAndGoesHome) {
    land.Raise(TerritoryRules::kHeadquarters);
    Change([&](server::Player& self) { LetGather({self.world, MapSetup::PutAlly(self, 100)}); });
    Pass(170);
    OpenDetails();
    Tap("detailGo");
    WaitForWindow(UIName::UI_WorldGetMarch);
    Back();
    Tap("rightExitGatherButton");
    player.Send();
    EXPECT_NE(TopWindow(), UIName::UI_SuperGatherDetail);
    player.FinishLeg();

    OpenDetails();
    EXPECT_GT(NumberIn(TextOf("gatherCount")), 20) << "also what was gathered before the window was opened";
    const int left = NumberIn(TextOf("gatherStorage"));
    Wait(3);
    EXPECT_LT(NumberIn(TextOf("gatherStorage")), left);
    Tap("opearteGo");
    Tap("ownNameText");
    EXPECT_FALSE(Sees("operateGo"));
    Tap("opearteGo");
    Tap("operateGo/recall");
    Tap("normalGroup");
    Settle();
    EXPECT_EQ(player.OwnMarch()->march_state, Msg::MarchState::Return);
    WaitUntilGone("opearteGo");
}

TEST_F(GreatDepositTest, OthersKeepTheirAmountsSecret) {
    const int64_t others = land.RaiseForStranger(0, 0);
    Change([&](server::Player& self) {
        server::Player leader(self.world, server::Alliance(self.world, others).Leader());
        server::AddTroops(leader, MapSetup::kLancers, 100);
        LetGather(leader);
    });
    Pass(170);
    OpenDetails();
    EXPECT_EQ(TextOf("ownNameText"), "OTH");
    EXPECT_EQ(TextOf("fightText"), "????");
    EXPECT_FALSE(Sees("rightExitGatherButton"));
}

TEST_F(GreatDepositTest, TheFavouritesLeadToWhatTheAllianceHas) {
    land.Raise(TerritoryRules::kHeadquarters);
    Tap("favourites");
    Tap("toggles#5");
    WaitFor("Fortress");
    Tap("go#2");
    Wait(1);
    EXPECT_EQ(OnTheMap::Center().x, land.At(3, 2).x);
}
