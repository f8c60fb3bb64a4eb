#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "rules/ItemId.h"
#include "tests/support/NumberIn.h"
#include "tests/world/marches/MarchTest.h"
#include "world/map/WorldDataManager.h"

class MarchListTest : public MarchTest {
protected:
    MarchListTest() {
        marches.GiveArmy();
        GiveItem(ItemId::SpeedUpMarch25);
        marches.GoToMap();
    }
    static int SecondsLeft() {
        return static_cast<int>(MarchPlayer::OwnMarch()->endTime - OvrenUtils::GetCurrentSeverTime());
    }
    static Msg::MarchRecord Record(std::string id, Msg::MarchType type) {
        const int now = static_cast<int>(OvrenUtils::GetCurrentSeverTime());
        return {.id = std::move(id),
                .march_type = type,
                .march_state = Msg::MarchState::March,
                .fromPoint = MarchPlayer::EastOfHome(0),
                .toPoint = MarchPlayer::EastOfHome(30),
                .startTime = now - 100,
                .endTime = now + 300,
                .originalEndTime = now + 500};
    }
};

TEST_F(MarchListTest, AMarchTakesTheTimeThatWasToldIsSpedUpAndRecalled) {
    marches.FitOutHunt();
    const std::string told = TextOf("timeText");
    marches.Send();
    WaitFor("Marching to attack");
    EXPECT_EQ(OvrenUtils::GetHoursString(MarchPlayer::OwnMarch()->endTime - MarchPlayer::OwnMarch()->startTime, true),
              told);

    Tap("marchAction0");
    Tap("item1/useBtn");
    WaitFor("item1/buyBtn");
    EXPECT_LT(MarchPlayer::OwnMarch()->endTime, MarchPlayer::OwnMarch()->originalEndTime);
    EXPECT_FALSE(Sent<Msg::QuickUseItems>(RouteName::QuickUseItem).at(0)->IsBuy);
    Back();

    marches.Choose("Recall", UIName::UI_MarchSpeedUp);
    EXPECT_FALSE(Sees("item2"));
    Tap("item1/buyBtn");
    Tap("costGroup");
    WaitFor("Returning");
    WaitUntilGone("item1");
    Pass(SecondsLeft() + 1);
    WaitUntilGone("Returning");
    EXPECT_EQ(Model<WorldItemModel>()->TotalSoldierCount, 300);
}

TEST_F(MarchListTest, GatherersAreCalledHomeAfterAQuestion) {
    marches.Search(QuickFindType_R1);
    Model<WorldItemModel>()->WorldGetDetail->remainResource = 500;
    marches.Choose("Gather");
    const int strongest = Model<WorldItemModel>()->solierList.front();
    const int carry = ArmyManager::Instance()->GetDataByID(strongest)->GetCarry();
    EXPECT_EQ(Draft().CurSoldierNum, Draft().GetSoldierCount(strongest));
    EXPECT_GE(NumberIn(TextOf("weightText")), 500);
    EXPECT_LT(NumberIn(TextOf("weightText")), 500 + 2 * carry);
    marches.Send();
    Pass(SecondsLeft() + 1);
    WaitFor("Gathering");

    marches.Search(QuickFindType_Monster);
    marches.Choose("Attack", UIName::UI_QueueNotEnoughConfirm_Win);
    Tap("marchButton");
    Tap("ConfirmText");
    WaitFor("Returning");
    marches.Search(QuickFindType_Monster);
    marches.Choose("Attack", UIName::UI_QueueNotEnoughConfirm_Win);
    Pass(SecondsLeft() + 1);
    WaitUntilGone("All your marches are out");
}

TEST_F(MarchListTest, ADoubleTapSpeedsUpAndRecallsOnce) {
    GiveItem(ItemId::SpeedUpMarch25, 5);
    marches.Search(QuickFindType_R1);
    marches.Choose("Gather");
    marches.Send();
    Tap("marchAction0");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    for (const double line : {0.0, 1.5}) {
        DelayServer(line);
        TapTwice("item1/useBtn");
        Wait(4);
    }
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 2);
    Back();
    DelayServer(0);
    Pass(SecondsLeft() + 1);
    WaitFor("Gathering");

    DelayServer(4);
    for (int time = 0; time < 2; ++time)
        for (const char* button : {"marchAction0", "ConfirmText"}) Tap(button);
    WaitFor("Returning");
    EXPECT_EQ(CountSent(RouteName::WorldMarchRetreat), 1);
}

TEST_F(MarchListTest, RowsFollowThePushesAndKeepTheirPlaces) {
    Push(Record("a", Msg::MarchType::Battle));
    Push(Record("b", Msg::MarchType::Scout));
    WaitFor("Scouting");
    EXPECT_THAT(TextOf("timerText"), testing::AnyOf("00:05:00", "00:04:59"));
    EXPECT_TRUE(Model<WorldItemModel>()->IsScoutFull());
    EXPECT_EQ(Model<WorldItemModel>()->GetMarchTroopCount(), 1);

    Push(Msg::DelMarchRecord{.id = "a"});
    WaitFor("Your march is back.");
    EXPECT_FALSE(Sees("marchAction0"));
    Tap("marchAction1");  // a march on its way is recalled with an item
    WaitForWindow(UIName::UI_MarchSpeedUp);
    WaitFor("Call back");
    Push(Msg::MarchRecord{.id = "b", .march_state = Msg::MarchState::Occupy});
    WaitUntilGone("Call back");
    const auto place = MarchPlayer::OwnMarch()->toPoint;
    WaitFor(fmt::format("Holding ({},{})", place->x, place->y));

    Push(Msg::MarchRecord{.id = "b", .march_state = Msg::MarchState::Battlle});
    WaitUntilGone("operaImage");  // a fight can't be sped up

    // A field that a push leaves out keeps its value, and a seventh march is ignored.
    Push(Msg::MarchRecord{.id = "b", .march_state = Msg::MarchState::Return});
    WaitFor("operaImage");
    EXPECT_EQ(MarchPlayer::OwnMarch()->march_type, Msg::MarchType::Scout);
    for (const char* id : {"c", "d", "e", "f", "g", "h"}) Push(Record(id, Msg::MarchType::Battle));
    EXPECT_TRUE(Model<WorldItemModel>()->IsSelfMarchTroop("g"));
    EXPECT_FALSE(Model<WorldItemModel>()->IsSelfMarchTroop("h"));
}

TEST_F(MarchListTest, TheWindowOfAMarchOnItsWayHomeStaysWhileOthersChange) {
    auto returning = Record("a", Msg::MarchType::Battle);
    returning.march_state = Msg::MarchState::Return;
    Push(returning);
    WorldDataManager::Instance()->InitMarchSpeedUp("a", MarchSpeed_Item_Marching);
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Push(Record("b", Msg::MarchType::Scout));
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_MarchSpeedUp);
}

TEST_F(MarchListTest, AMarchThatIsAlmostThereIsNotSpedUpAndItsWindowCloses) {
    marches.FitOutHunt();
    marches.Send();
    Tap("marchAction0");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Pass(SecondsLeft() - 4);
    Tap("item1/useBtn");
    WaitFor("This march can't get any faster.");
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 0);
    WaitUntilGone("item1");
}
