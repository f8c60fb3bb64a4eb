#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/City.h"
#include "city/screen/ResourceModel.h"
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "core/SoundPlayLogic.h"
#include "engine/input/Input.h"
#include "gds/ItemQuickUse.h"
#include "player/ResourceType.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "rules/QuickUseId.h"
#include "rules/ResourcesType.h"
#include "server/city/City.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kPlot = 20;

// A player whose barracks is being upgraded.
class QuickUseTest : public EitherOrderTest {
protected:
    QuickUseTest() {
        GiveRiches();
        EmptyBag();
        GiveShipLevel(12);
        GiveBuilding(kPlot, BuildType::Assault, 10);
    }
    void OpenSpeedUps() {
        Start();
        TapPlot(kPlot);
        Tap("Upgrade");
        WaitForWindow(UIName::UI_BuildingLevelUp);
        Tap("startFinishBtn");
        WaitForWindow(UIName::UI_City);
        Wait(1.5);
        TapPlot(kPlot);
        Tap("Speed up");
        WaitForWindow(UIName::UI_QuickUseSpeedUp);
    }
    static int Level() { return Model<BuildingInfoModel>()->GetBuildingDataForBlockId(kPlot)->GetLevel(); }
};
IN_EITHER_ORDER(QuickUseTest);

TEST_P(QuickUseTest, OneKeyEndsTheWorkWithoutDiamonds) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5000);
    OpenSpeedUps();
    const int money = OnServer<Msg::ResourceInfo>().money;
    const int64_t need = Model<JobModel>()->GetJobOperationByBlockId(kPlot)->TimeLeft() -
                         Model<BuildingInfoModel>()->GetFreeSpeedUpTime();
    Tap("speedBtn");
    WaitForWindow(UIName::UI_City);
    WaitUntil([] { return Level() == 11; }, "the next level");
    const int used = Sent<Msg::QuickUseItems>(RouteName::QuickUseItem).at(0)->items[ItemId::SpeedUpBuilding1M];
    EXPECT_LT(60 * (used - 1), need) << "one less would not have been enough";
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money);
    ExpectSameBag();
}

TEST_P(QuickUseTest, WhileTheBestItemsAreUsedATapWastesNoOther) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5000);
    OpenSpeedUps();
    const Vector2 other(Find("useBtn")->Position());
    DelayServer(0.5);
    Tap("speedBtn");
    Tap(other);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 1);
}

TEST_P(QuickUseTest, RefusedItemsFinishNothing) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5000);
    OpenSpeedUps();
    AllowError("error code");
    AllowError("ServerPrompt");
    RefuseNext(RouteName::QuickUseItem, 1);
    Tap("speedBtn");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::InstantFinishBuilding), 0);
}

TEST_P(QuickUseTest, ADoubleTapUsesOne) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5);
    OpenSpeedUps();
    for (const double line : {0.2, 0.0}) {
        DelayServer(line);
        TapTwice("useBtn");
        Wait(1);
    }
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 2);
}

TEST_P(QuickUseTest, QuickTapsUseOneItemEach) {
    GiveItem(ItemId::SpeedUpBuilding1M, 20);
    OpenSpeedUps();
    DelayServer(0.1);
    Tap("useBtn");
    const Vector2 place = Input::Current().PointerPosition();
    for (int tap = 1; tap < 10; ++tap) Wait(0.3), Tap(place);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 10);
}

// The last speed-up closes the window, and then the plots of the city are below the finger.
TEST_P(QuickUseTest, TappingOnAfterTheWorkOpensNothing) {
    GiveBuilding(kPlot, BuildType::Assault, 6);
    GiveItem(ItemId::SpeedUpBuilding1M, 20);
    OpenSpeedUps();
    Tap("useBtn");
    const Vector2 place = Input::Current().PointerPosition();
    for (int tap = 1; tap < 25; ++tap) {
        Wait(0.2), Tap(place);
        EXPECT_TRUE(TopWindow() == UIName::UI_QuickUseSpeedUp || TopWindow() == UIName::UI_City) << TopWindow();
    }
    EXPECT_EQ(Level(), 7);
}

TEST_P(QuickUseTest, QuickTapsLeaveAKindAloneThatComesToTheirPlace) {
    GiveItem(ItemId::SpeedUp5M, 20);
    OpenSpeedUps();
    DelayServer(0.1);
    Tap("useBtn");
    const Vector2 place = Input::Current().PointerPosition();
    for (int tap = 1; tap < 5; ++tap) Hold(place, 0.06);
    GiveItem(ItemId::SpeedUpBuilding1M, 5);
    for (int tap = 0; tap < 5; ++tap) Hold(place, 0.06);
    Wait(1);
    EXPECT_EQ(Model<BagModel>()->GetBagInfoForId(ItemId::SpeedUpBuilding1M)->count, 5);
}

TEST_P(QuickUseTest, ADoubleTapOnTheLastOneLeavesTheNextKindAlone) {
    GiveItem(ItemId::SpeedUpBuilding1M, 1);
    GiveItem(ItemId::SpeedUp5M, 1);
    OpenSpeedUps();
    Tap("useBtn"), Settle();
    Tap(Input::Current().PointerPosition());
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::QuickUseItem), 1);
}

TEST_P(QuickUseTest, SeveralAreUsedAndTheirWindowEndsWithTheWork) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5);
    OpenSpeedUps();
    Tap("useBtn");
    WaitFor("You have 4");
    Tap("batchBtn");
    WaitForWindow(UIName::UI_BuyAndUse);
    Type("itemSelectCount", "2\n");
    Tap("canUse");
    WaitForWindow(UIName::UI_QuickUseSpeedUp);
    Tap("batchBtn");
    WaitForWindow(UIName::UI_BuyAndUse);
    Pass(7 * 86400);
    WaitUntil([] { return !UIManager::IsHasBaseUi(UIName::UI_BuyAndUse); }, "the end of the window");
    EXPECT_EQ(Held(ItemId::SpeedUpBuilding1M), 2);
}

TEST_P(QuickUseTest, NoMoreAreUsedThanAreStillNeeded) {
    GiveItem(ItemId::SpeedUpBuilding1M, 5000);
    OpenSpeedUps();
    Tap("batchBtn");
    WaitForWindow(UIName::UI_BuyAndUse);
    Pass(60 * (std::stoi(TextOf("itemSelectCount/typed")) - 5));
    Wait(1.5);
    EXPECT_LE(std::stoi(TextOf("itemSelectCount/typed")), 5);
    Pass(5 * 60);  // the rest is free
    WaitForWindow(UIName::UI_QuickUseSpeedUp);
    EXPECT_EQ(TextOf("speedTxt"), "Free");
}

TEST_P(QuickUseTest, TheLastMinutesOfADemolitionAreFree) {
    constexpr int kMinePlot = 101;
    const auto demolish = [this](const std::function<void()>& finish) {
        Ask(RouteName::DestoryBuild, Msg::DestoryBuild{.blockId = kMinePlot});
        Wait(0.5);
        TapPlot(kMinePlot);
        finish();
        WaitForWindow(UIName::UI_City);
        WaitUntil([] { return !Model<BuildingInfoModel>()->GetBuildingDataForBlockId(kMinePlot); }, "the empty plot");
    };
    GiveBuilding(kMinePlot, BuildType::MineralFactory, 3);
    Start();
    const int money = OnServer<Msg::ResourceInfo>().money;
    demolish([this] {
        Tap("Speed up");
        WaitForWindow(UIName::UI_QuickUseSpeedUp);
        Tap("Free");
    });
    Change([=](server::Player& player) {
        server::City(player).SetLevelId(kMinePlot, BuildType::MineralFactory * 100 + 3);
    });
    Wait(0.5);
    demolish([this] { Tap("Finish"); });
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money);
}

TEST_P(QuickUseTest, TheDetailsListEveryKindOfALargePick) {
    const auto kinds = ItemQuickUseManager::Instance()->GetDataByID(QuickUseId::SpeedUpBuilding)->GetQucikUseItem();
    for (const int item : kinds) GiveItem(item);
    Start();
    UIManager::OpenMenuUI(UIName::UI_OneKeyUseDetails_win, {100 * 86400, QuickUseId::SpeedUpBuilding});
    EXPECT_EQ(Find("ShowItemName_cell(Clone)")->Parent()->Children().size(), kinds.size());
}

using MainScreenPlayTest = GameTest;

// The windows hand the texts what stands on the item's picture, which is "10K" and no number.
TEST_F(MainScreenPlayTest, EachItemSaysHowMuchItGives) {
    constexpr int kThickLogbook = 5003061;
    GiveItem(ItemId::VipPoints2K);
    GiveItem(kThickLogbook);
    Start();
    UIManager::OpenMenuUI(UIName::UI_QuickUseResource, {ResourcesType::Metal, int64_t{99'000'000}});
    WaitFor("Adds 10K to your stores.");
    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_AddVIP);
    WaitFor("2K VIP points. Heavy, but worth it.");
    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_AddExpeditionEnergy_win, {ResourceType::AddPlayerExp});
    WaitFor("1K points of experience. Somebody made a lot of mistakes for you.");
}

TEST_F(MainScreenPlayTest, TheEdgesSlideAwayAndComeBack) {
    Start();
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, false);
    WaitUntilGone("bag button");
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, true);
    Wait(1.2);
    Tap("bag button");
    WaitForWindow(UIName::UI_BagView);
}

TEST_F(MainScreenPlayTest, ASkillThatHasRunOutLeavesTheStripOnResume) {
    Start();
    const auto now = static_cast<int>(OvrenUtils::GetCurrentSeverTime());
    Push(Msg::BuffList{.buffList = {MakeRef<Msg::Buff>(Msg::Buff{.buffId = 1, .startTime = now, .endTime = now + 5})}});
    WaitFor("buffBg");
    Tap("boosts");
    WaitForWindow(UIName::UI_CityBuff);
    Wait(6);
    BackToMainScreen();
    EXPECT_FALSE(Sees("buffBg"));
}

TEST_F(MainScreenPlayTest, ATaskThatIsTakenSoundsLikeARewardAlone) {
    Start();
    Wait(2);
    for (const int state : {1, 2}) {
        const auto task = MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = 1001, .State = state});
        Push(Msg::StoryTasks{.Tasks = {task}, .Chapter = 1});
        Wait(1.6);
        EXPECT_EQ(bool(AudioManager::GetSoundPlayLogicByName("goal_reached")), state == 2);
    }
    AllowError("error code");  // the server knows better
    Tap("doneTaskGo");
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnRewardsSound));
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnNormalSound));
}

TEST_F(MainScreenPlayTest, PowerIsCountedUpOnceItsTipHasArrived) {
    Start();
    const int64_t power = OnServer<Msg::PlayerInfo>().FightPower + 1234;
    Change([power](server::Player& player) { player.Get<Msg::PlayerInfo>().FightPower = power; });
    WaitFor("1,234");
    WaitFor(OvrenUtils::GetStrForNumber(power));
    WaitUntilGone("1,234");
}

TEST_F(MainScreenPlayTest, GainedPowerIsShownTogetherOnceNoWindowIsOpen) {
    const auto grow = [this](int power) {
        Change([power](server::Player& player) { player.Get<Msg::PlayerInfo>().FightPower += power; });
        Wait(2);
    };
    Start();
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
    grow(1000);
    grow(234);
    EXPECT_FALSE(Sees("Power +"));
    Back();
    WaitFor("1,234");
}

TEST_F(MainScreenPlayTest, TheResourcesAndTheirMinesAreExplained) {
    GiveBuilding(kPlot, BuildType::Warehouse, 7);
    Start();
    Tap("about resources");
    WaitFor("Your city");
    EXPECT_EQ(TextOf("LineText"), "_________");
    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_ProductionDetails);
    WaitFor("R2Expend");
    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_UseResItem_win, {101});
    EXPECT_EQ(TextOf("protectedValue"), "Safe: 135K");
}

}  // namespace
