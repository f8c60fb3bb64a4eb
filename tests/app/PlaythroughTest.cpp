#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"

// Tests of the class Playthrough itself, which all other play-throughs use.
using PlaythroughTest = GameTest;

TEST_F(PlaythroughTest, TheServersPlayerIsTheOneOnTheScreen) {
    GiveShipLevel(4);
    GiveRiches(1000, 77);
    Start();
    EXPECT_EQ(Model<BuildingInfoModel>()->GetShipLevel(), 4);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 77);
    GiveRiches(1000, 78);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 78);
}

TEST_F(PlaythroughTest, TheGameGoesOnAfterDaysAndBreaks) {
    Start();
    const int64_t uid = Uid();
    Pass(3 * server::kDay);
    EXPECT_TRUE(Server().IsInGame(uid));
    CutConnection();
    WaitUntilOnline();
    RestartServer();
    Restart();
    EXPECT_EQ(Uid(), uid);
    EXPECT_GT(Ask<Msg::ServerTimeInfo>(RouteName::GetServerTime, Msg::ServerTimeInfo{}).now,
              kFirstMorning + 3 * server::kDay);
    EXPECT_EQ(CountSent(RouteName::GetServerTime), 1);
}

TEST_F(PlaythroughTest, AFingerReachesPlotsAllOverTheCity) {
    GiveFullCity();
    Start();
    for (const int block : {1, 9, 20, 35, 101, 120, 2}) {
        TapPlot(block);
        EXPECT_TRUE(Sees("Details")) << block << ": " << Describe();
        DragView({0, 60});
    }
}

TEST_F(PlaythroughTest, ALoggedErrorIsAComplaintUnlessItIsExpected) {
    ExpectError("late");
    EXPECT_THAT(Complaints(), testing::SizeIs(1));
    LogError("too late");
    EXPECT_THAT(Complaints(), testing::IsEmpty());
}
