/*
 * Plays the life of the city's buildings through the real windows and a server: building,
 * upgrading, moving, demolishing, healing, repairing and what the windows say meanwhile. A test
 * usually arranges the city on the server, calls Start, acts by taps or direct requests, and
 * compares the client with the server. Many tests then disturb the order of events with delayed or
 * refused answers, pushes made by hand or changes on the server, since the client also acts before
 * it is told. Time moves on with Wait and Pass, and jobs end by it.
 */
#include "city/bag/BagModel.h"
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoCheckExampleCell.h"
#include "city/buildings/BuildingUpgradeRetCell.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/buildings/GrowthRoad.h"
#include "city/buildings/PreBuildSpeedUp.h"
#include "city/buildings/ship/ShipUpgradeConditionItem.h"
#include "city/scene/BuildingTips.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "events/tutorial/GuideManager.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "server/city/Wall.h"
#include "tests/city/CityGame.h"
#include "ui/windows/ConfirmPopupWithTwoButton.h"
#include "ui/windows/UIManager.h"

namespace {

// Whether what a request changes comes after its answer.
class BuildingOrderTest : public CityGame, public testing::WithParamInterface<bool> {};
// Runs each TEST_P of this class twice, with false and with true. The tests hand the value to
// PushAfterAnswers after Start, so the same steps must lead to the same city in both orders.
INSTANTIATE_TEST_SUITE_P(Pushes, BuildingOrderTest, testing::Bool());

TEST_P(BuildingOrderTest, APlayerBuildsCancelsSwapsAndDemolishes) {
    // What is given before Start belongs to the city that the client first loads. Given later, it
    // would reach the client as a change during play.
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    PushAfterAnswers(GetParam());

    TapPlot(kPlot);
    Tap("Build_btn");
    Tap("finishNowBtn");
    WaitUntil([] { return bool(On(kPlot)); }, "the new building");
    BackToMainScreen();
    ExpectSameAsServer();
    // A level id is the building's type times 100 plus its level, so the remainder is the level.
    // For example, 2109 is type 21, MineralFactory, at level 9.
    EXPECT_EQ(LevelOn(kPlot) % 100, 1);

    Choose(kMine, "Upgrade");
    Tap("startFinishBtn");
    ExpectSameAsServer();
    // Makes sure that there is work to cancel. Without it the check after the cancelling would
    // pass for nothing.
    ASSERT_TRUE(JobOn(kMine));
    Choose(kMine, "Details");
    Tap("cancelUpgradeGo");
    Agree();
    ExpectSameAsServer();
    EXPECT_FALSE(JobOn(kMine));
    EXPECT_FALSE(CityManager::FindLand(kMine)->Owner().FindInside("poles")) << "the scaffold has fallen";

    Choose(kMine, "Details");
    Tap("moveGo");
    Wait(1);
    TapPlot(kNextMine);
    ExpectSameAsServer();
    // The mine arrives on the other plot with its type and level unchanged.
    EXPECT_EQ(LevelOn(kNextMine), 2109);
    EXPECT_FALSE(Model<BuildingInfoModel>()->IsSwapBuildingState);

    // The same button begins the demolition, stops it and begins it again. The building stands
    // through all three rounds, because it goes only when the work has ended, which the minute
    // after the loop allows for.
    for (const char* what : {"tear it down", "keep it after all", "tear it down"}) {
        SCOPED_TRACE(what);
        Choose(kNextMine, "Details");
        Tap("cancelUpgradeGo");
        Agree();
        ExpectSameAsServer();
        EXPECT_TRUE(On(kNextMine));
    }
    Pass(60);
    ExpectSameAsServer();
    EXPECT_FALSE(On(kNextMine));
}

TEST_P(BuildingOrderTest, WorkMovesWithItsBuildings) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Change([](server::Player& player) {
        // The second round needs two crews at once, one for the growing mine and one for the new
        // building beside it.
        player.Get<Msg::VipInfo>().vipLv = ServerConfigManager::Instance()->GetActivationSecondQueueLv();
    });
    Start();
    PushAfterAnswers(GetParam());
    // The first round swaps a resting mine with a building that is going up. In the second round
    // both sides have a job, and each job has to follow its own building.
    for (const bool isGrowing : {false, true}) {
        SCOPED_TRACE(isGrowing);
        if (isGrowing) StartUpgrade(kMine);
        ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kNextMine, .buildId = 2101}).errorCode, 0);
        Choose(kMine, "Details");
        Tap("moveGo");
        Wait(1);
        TapPlot(kNextMine);
        ExpectSameAsServer();
        EXPECT_EQ(LevelOn(kNextMine), 2109);
        // Long enough for the new mine to be finished. Its work moved with it, so it must now
        // stand at level 1 on kMine, the plot that the old mine has left.
        Pass(6);
        ExpectSameAsServer();
        EXPECT_EQ(LevelOn(kMine), 2101);
        // Puts the old mine back at level 9 and clears the other plot, 0 being no building, so
        // that the second round begins like the first.
        Change([](server::Player& player) {
            server::City(player).SetLevelId(kMine, 2109);
            server::City(player).SetLevelId(kNextMine, 0);
        });
        Wait(1);
    }
}

TEST_P(BuildingOrderTest, TwoFastTapsRaiseABuildingOnce) {
    GiveRiches();
    Start();
    PushAfterAnswers(GetParam());
    Choose(kShip, "Upgrade");
    const auto window = Cast<BuildingUpgradeUI>(UIManager::GetCurrentUI());
    // The two calls follow each other with no time between them, so the second comes before any
    // answer to the first. The window itself has to hold it back, as the count of sent requests
    // shows.
    window->Upgrade(/*isInstant=*/true);
    window->Upgrade(/*isInstant=*/true);
    Wait(2);
    EXPECT_EQ(CountSent("UpgradeBuilding"), 1);
    EXPECT_TRUE(Sees("preBuildingRoot")) << "it goes on with the next level, which needs other buildings";
}

TEST_P(BuildingOrderTest, RequiredBuildingsKeepTheirPlacesWhileTheWindowIsOpen) {
    GiveRiches();
    GiveShipLevel(9);
    GiveBuilding(kRampart, BuildType::Bridge, 4);
    Start();
    PushAfterAnswers(GetParam());
    // The bridge is needed for the ship's next level, but a job is already running on it. The
    // first row must therefore name something else.
    StartUpgrade(kRampart);
    Choose(kShip, "Upgrade");
    const std::string first = TextOf("li_preBuilding/type");
    EXPECT_NE(first, Word(BuildingInfoModel::GetBuildingTypeForId(BuildType::Bridge)->GetName()))
        << "builders are already at work there";
    // Ten hours end the work on the rampart, which removes the reason for listing it later. The
    // order must still stay as it was when the window opened, or a row would change under the
    // player's finger.
    Pass(36'000);
    ASSERT_FALSE(JobOn(kRampart));
    EXPECT_EQ(TextOf("li_preBuilding/type"), first);
}

TEST_P(BuildingOrderTest, ADoubleTapPutsABuildingUpAndLeavesItAtItsFirstLevel) {
    GiveRiches();
    GiveShipLevel(12);
    Start();
    PushAfterAnswers(GetParam());
    TapPlot(kPlot);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    // The place is noted before the taps, because both have to land on the same spot whatever the
    // first one does to the window.
    const Vector2 button(Find("finishNowBtn")->Position());
    TapTwice(button);
    Wait(2);
    EXPECT_EQ(LevelOn(kPlot) % 100, 1);
    // The building has completed the task on the main screen. If the window has heard of that in time, it has closed.
    EXPECT_EQ(TopWindow() == UIName::UI_City, !GetParam());
    // Where the window has closed it is opened again, so that both orders go on from the same
    // point.
    if (!GetParam()) Choose(kPlot, "Upgrade");
    Tap("finishNowBtn");
    Wait(2);
    EXPECT_EQ(LevelOn(kPlot) % 100, 2) << "when the player confirms it";
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp) << "the first level has completed the task, not this one";
}

TEST_P(BuildingOrderTest, AHealingStaysOneJobWhenHospitalsMoveAndGrow) {
    constexpr int kOther = 20, kRecruit = 10101;
    GiveRiches();
    GiveBuilding(kPlot, BuildType::Hospital, 3);
    // The wounded are there before the game starts, so the request below has 300 soldiers to heal.
    Change([&](server::Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = {{kRecruit, 300}}; });
    Start();
    PushAfterAnswers(GetParam());
    ASSERT_EQ(Ask("InjuredSoldiers", Msg::InjuredSoldiers{.soldiers = {{kRecruit, 300}}}).errorCode, 0);
    Wait(0.5);
    ASSERT_TRUE(JobOn(kPlot));

    Choose(kPlot, "Details");
    Tap("moveGo");
    Wait(1);
    // Plot 20 is free, so the hospital moves there together with its healing.
    TapPlot(kOther);
    Wait(2);
    // Another job makes the server send its jobs again. The healing must not return to the plot on
    // which it was begun.
    StartUpgrade(kShip);
    EXPECT_TRUE(JobOn(kOther)) << "also after the next list of jobs";
    EXPECT_FALSE(JobOn(kPlot));

    Change([](server::Player& player) {
        // A second hospital now stands on the old plot, and the shorter time makes the healing
        // itself a change to be sent. The client has to bring the job it knows up to date and must
        // not add another one for the new hospital.
        server::City(player).SetLevelId(kPlot, BuildType::Hospital * 100 + 5);
        player.Get<Msg::InjuredSoldierInfo>().NeedTime -= 5;
    });
    Wait(0.5);
    EXPECT_EQ(Model<JobModel>()->GetJobOperationByType(JobType::Treatment).size(), 1);
}

using BuildingTest = CityGame;

TEST_F(BuildingTest, FinishingWorkThatHasJustEndedIsNoMistake) {
    Start();
    // No work is going on here, which is also how things look to the server when a job ends just
    // before the request arrives. It answers with 0, so the player is shown no error.
    EXPECT_EQ(Ask(RouteName::InstantFinishBuilding, Msg::InstantFinishBuilding{.blockId = kShip}).errorCode, 0);
    EXPECT_EQ(Ask(RouteName::InstantFinishResearch, Msg::InstantFinishResearch{}).errorCode, 0);
    ExpectSameAsServer();
}

TEST_F(BuildingTest, AfterAMoveWorkElsewhereStillEnds) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kRampart, BuildType::Bridge, 10);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    // This work is on a plot that has no part in the move, and it must stay known to the client
    // afterwards.
    StartUpgrade(kRampart);
    Choose(kMine, "Details");
    Tap("moveGo");
    Wait(1);
    TapPlot(kNextMine);
    Wait(2);
    ASSERT_TRUE(JobOn(kRampart));
    Change([](server::Player& player) {  // as when items have shortened it to nothing
        // The job vanishes from the list in the same change that raises the level, without having
        // run out on the client. The client must then drop the job and show level 11 as well.
        player.Get<Msg::UpgradeBuildingList>().jobList.clear();
        server::City(player).SetLevelId(kRampart, BuildType::Bridge * 100 + 11);
    });
    ExpectSameAsServer();
}

TEST_F(BuildingTest, AnAnswerAfterTheWindowStillPlacesTheBuilding) {
    Start();
    TapPlot(kPlot);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    // The answer takes two seconds and the windows are closed at once, so no window is left to
    // deal with it when it comes. The building must be placed all the same.
    DelayServer(2);
    Tap("finishNowBtn");
    UIManager::CloseAllUi(/*closeNow=*/true);
    Wait(3);
    EXPECT_TRUE(On(kPlot));
}

TEST_F(BuildingTest, APreviewTakesThePlaceOfTheEmptyPlotUntilThePlayerLeavesIt) {
    Start();
    // The first child of this node is the empty plot. A preview hides it and stands beside it, so
    // when the player leaves, the plot must be visible again and be the one child left.
    const auto& plot = CityManager::FindLand(kPlot)->BuildingNode;
    const auto isEmptyPlotSeen = [&] { return plot->Child(0)->IsActive(); };
    TapPlot(kPlot);
    EXPECT_TRUE(isEmptyPlotSeen());
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    EXPECT_FALSE(isEmptyPlotSeen());
    Tap("outside");  // the city beside the window
    WaitForWindow(UIName::UI_City);
    EXPECT_TRUE(isEmptyPlotSeen());
    EXPECT_EQ(plot->Children().size(), 1u);
}

TEST_F(BuildingTest, ABuildingThatHasJustGoneIsNotMoved) {
    GiveShipLevel(12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    Choose(kMine, "Details");
    Tap("moveGo");
    Wait(1);
    // The mine goes while the player is still choosing a new place for it. The half second lets
    // the client hear of that before the tap, after which no swap may be sent.
    Change([](server::Player& player) { server::City(player).SetLevelId(kMine, 0); });
    Wait(0.5);
    TapPlot(kNextMine);
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(CountSent("SwapBlockBuilding"), 0);
}

TEST_F(BuildingTest, AStoppedConstructionLeavesAnEmptyPlot) {
    Start();
    Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1701});
    // A building under construction already stands on its plot, so stopping the work has to remove
    // it again.
    EXPECT_TRUE(On(kPlot));
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kPlot});
    EXPECT_FALSE(SceneObject::FindComponents<BuildingInfoCheckExampleCell>().empty()) << "what its levels will give";
    Tap("cancelUpgradeGo");
    Agree();
    EXPECT_FALSE(On(kPlot));
}

TEST_F(BuildingTest, AStoppedUpgradeOfABarracksAnnouncesNoSoldiers) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kPlot, BuildType::Assault, 5);  // the second rank comes with this level
    Start();
    StartUpgrade(kPlot);
    ASSERT_TRUE(JobOn(kPlot));
    // The window is opened directly with the plot as its argument, without the way through the
    // menu around the building.
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kPlot});
    Tap("cancelUpgradeGo");
    Agree();
    EXPECT_FALSE(JobOn(kPlot));
    // News of a new rank of soldiers would lie above the city. The job ends here because it was
    // stopped, not because the level was reached.
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

TEST_F(BuildingTest, WorkThatMayNotBeStoppedStaysInSight) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    StartUpgrade(kMine);
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kMine});
    DelayServer(3);
    // The next request to cancel is refused with this error code, and the delay makes the refusal
    // arrive three seconds later.
    RefuseNext("CancelUpgradeBuilding", 1002);
    Tap("cancelUpgradeGo");
    Agree();
    // The client takes the job away at once, without waiting for the answer. When the refusal
    // comes, it has to bring back the job, the sign of its progress and the scaffold.
    EXPECT_FALSE(JobOn(kMine));
    Wait(3);
    EXPECT_EQ(CountSent("CancelUpgradeBuilding"), 1);
    EXPECT_TRUE(JobOn(kMine));
    EXPECT_TRUE(On(kMine)->buildingTips->Owner().FindInside("processGo", /*inactiveToo=*/false));
    EXPECT_TRUE(CityManager::FindLand(kMine)->Owner().FindInside("poles"));
}

TEST_F(BuildingTest, TheShipsLevelIsFollowedUpWhenItsListComesBeforeItsJobsEnd) {
    GiveRiches();
    Start();
    StartUpgrade(kShip);
    // The list shows the ship at level 2, id 102, while its job still runs on the client. The
    // level is then no longer news when the job ends, but the event must still be sent.
    Msg::BuildingList list;
    for (int block : {kShip, kLaboratory})
        list.buildings.push_back(MakeRef<Msg::BuildingInfo>(
            Msg::BuildingInfo{.blockId = block, .buildLevelId = block == kShip ? 102 : 401}));
    Push(list);
    Settle();
    // The counter is shared with the handler, which is not removed here, so it remains valid if
    // the event comes after the test body has ended.
    const auto told = std::make_shared<int>(0);
    OvrenEventManager::RegisterMessage(EventName::ShipUpgradeFinish,
                                       OvrenEventHandle(&Scene(), [told](const Value&) { ++*told; }));
    // Without needed time the job is over, and UpdateJobStatus makes the client notice it now
    // instead of at some later moment.
    JobOn(kShip)->needTime = 0;
    Model<JobModel>()->UpdateJobStatus();
    EXPECT_EQ(*told, 1);
}

TEST_F(BuildingTest, JobsThatEndInOnePushEndOnceEach) {
    Start();
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    // Each of these jobs began ten seconds ago. With 600 seconds it still runs, and with 5 it has
    // been over for at least five.
    const auto job = [now](int block, int seconds) {
        return MakeRef<Msg::Job>(
            Msg::Job{.id = 102, .jobType = 2, .starTimeTS = now - 10, .blockId = block, .needTime = seconds});
    };
    Push(Msg::UpgradeBuildingList{.jobList = {job(kMine, 600), job(kShip, 600)}});
    Wait(1);
    JobOn(kShip)->needTime = 0;  // its timer has not noticed yet
    int ends = 0;
    Model<JobModel>()->SetFinisher(JobType::Upgrading_Build, [&ends](const Ref<JobOperation>&) { ++ends; });
    // Two endings meet in this one list. The mine's job is in it but has run out, and the ship's
    // job is absent and had run out unnoticed. Two calls in all mean that neither was reported
    // twice or passed over.
    Push(Msg::UpgradeBuildingList{.jobList = {job(kMine, 5)}});
    EXPECT_EQ(ends, 2);
}

TEST_F(BuildingTest, AFreePlotStaysInSightAboveTheBuildingsForIt) {
    Start();
    for (const int plot : {kMine, kNextMine}) {
        TapPlot(plot);
        WaitForWindow(UIName::UI_ChooseBuilding_win);
        Wait(1.5);
        // The camera has had time to move by now. On a screen 1000 high the plot has to be between
        // 550 and 900, which is above the window and still below the upper edge.
        const Vector3 seen = Camera::Main()->WorldToScreen(CityManager::FindLand(plot)->GetObjectPosition());
        EXPECT_GT(seen.y, Screen::Size().y * 0.55f) << plot;
        EXPECT_LT(seen.y, Screen::Size().y * 0.9f) << plot;
        Back();
    }
}

TEST_F(BuildingTest, AMissingBuildingLeadsToItsPlot) {
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    Choose(kShip, "Upgrade");
    // Takes the player to the first building that the ship needs. The scene keeps a flag on the
    // way there, which must be down again once the choice of buildings is open, while the pointing
    // finger stays.
    Cast<BuildingUpgradeUI>(UIManager::GetCurrentUI())->GotoPreBuilding0();
    EXPECT_TRUE(Scene().IsGoPreBuildState);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    EXPECT_TRUE(UIManager::GetGuideManager()->IsHaveFingerGuide());
    EXPECT_FALSE(Scene().IsGoPreBuildState);
    Wait(1.5);
    Tap("Build_btn");
    Tap("finishNowBtn");
    // The player has not picked a plot, so the mine goes to the one to which the game led, plot
    // 103.
    WaitUntil([] { return LevelOn(103) > 0; }, "the mine in front of the ship");
}

TEST_F(BuildingTest, AMissingBuildingThatIsGoingUpIsSpedUpOrFinishedForFree) {
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    Choose(kShip, "Upgrade");
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kMine, .buildId = 2101}).errorCode, 0);
    // Only the client's copy of the job is changed. An hour of work makes the window offer to
    // speed it up, and the true time, put back below, is short enough to be finished for free. The
    // same button has to do both.
    const int free = std::exchange(JobOn(kMine)->needTime, 3600);
    const auto window = Cast<BuildingUpgradeUI>(UIManager::GetCurrentUI());
    window->GotoPreBuilding0();
    WaitFor(Word("Tips.BuildingSpeedup"));
    Back();
    JobOn(kMine)->needTime = free;
    window->GotoPreBuilding0();
    WaitUntil([] { return LevelOn(kMine) == 2101; }, "the mine");
    // Finishing the mine must not take the player out of the ship's window.
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp);
}

TEST_F(BuildingTest, FreeWorkIsOnlyOfferedToBeFinishedAtOnceEvenWhileTheCrewWorks) {
    GiveRiches();
    GiveShipLevel(12);
    GiveBuilding(kMine, BuildType::MineralFactory, 9);
    Start();
    // Keeps the crew busy. The new building is short work that costs nothing to finish at once, so
    // it needs no crew, and a button for the ordinary start would only lead to a refusal.
    StartUpgrade(kMine);
    TapPlot(kPlot);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    EXPECT_EQ(TextOf("upgradeNowTxt"), Word("UI.Free"));
    EXPECT_FALSE(Sees("startFinishBtn"));
    Tap("finishNowBtn");
    WaitUntil([] { return LevelOn(kPlot) % 100 == 1; }, "the new building");
    EXPECT_TRUE(JobOn(kMine));
}

TEST_F(BuildingTest, AMissingBarracksSaysThatItsSoldiersAreReady) {
    constexpr int kMarksman = 10301;
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 9);
    GiveBuilding(kPlot, BuildType::Shooting);
    Start();
    Ask<Msg::TrainTroopsResult>("TrainTroops", Msg::TrainTroops{.blockId = kPlot, .troopId = kMarksman, .count = 5});
    // The five soldiers are ready by now but have not been collected. The barracks cannot be
    // upgraded before that, so a tap on its row gives a hint and leaves the window open.
    Pass(600);
    Choose(kShip, "Upgrade");
    Tap("Marksman Range");
    WaitFor(Word("Tips.BuildingTroopCollect"));
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp);
}

TEST_F(BuildingTest, APlotThatIsMeantForAnotherBuildingIsTheLastChoice) {
    constexpr int kForReactors = 102;
    GiveBuilding(kShip, BuildType::Ship, 2);
    // Takes two plots with other buildings, so that kNextMine is the best place left for a mine.
    for (const auto& [block, type] : {std::pair(101, BuildType::Refined), {kMine, BuildType::FineGoldFactory}})
        GiveBuilding(block, type);
    Start();
    const auto buildings = Model<BuildingInfoModel>();
    EXPECT_EQ(buildings->GetUnlockBlockIdForBuildType(BuildType::MineralFactory), kNextMine);
    // Now that place is taken too, and the mine has to go to plot 102, which was passed over as
    // long as there was a better one.
    GiveBuilding(kNextMine, BuildType::PowerPlant);
    Choose(kShip, "Upgrade");
    Cast<BuildingUpgradeUI>(UIManager::GetCurrentUI())->GotoPreBuilding0();
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    Wait(1.5);
    Tap("Build_btn");
    Tap("finishNowBtn");
    WaitUntil([] { return LevelOn(kForReactors) > 0; }, "the mine");
}

TEST_F(BuildingTest, APlotOnWhichSomethingGoesUpIsNotOffered) {
    constexpr int kForMines = 101;
    GiveBuilding(kShip, BuildType::Ship, 2);
    Start();
    const auto buildings = Model<BuildingInfoModel>();
    const int free = buildings->ChooseFreeBuildBlock();
    // Covers both searches: plot 101, where a mine could go, and the plot to which an idle crew
    // would be sent.
    for (const int block : {kForMines, free}) {
        const int type = block == free ? BuildType::Assault : BuildType::Refined;
        // Only the job is sent, not a building on the plot. Both searches therefore have to look
        // at the jobs as well as at the buildings, or they would offer a plot that is in use.
        Push(Msg::UpgradeBuildingList{
            .jobList = {MakeRef<Msg::Job>(Msg::Job{
                .id = type * 100 + 1, .jobType = 1, .starTimeTS = kFirstMorning, .blockId = block, .needTime = 600})}});
        Wait(0.5);
        ASSERT_TRUE(JobOn(block));
        EXPECT_NE(buildings->ChooseFreeBuildBlock(), block) << "where an idle crew is sent";
        EXPECT_NE(buildings->GetUnlockBlockIdForBuildType(BuildType::MineralFactory), block);
    }
}

TEST_F(BuildingTest, WhatIsFinishedStandsOnItsPlotAlsoBeforeTheServerSaysSo) {
    Start();
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1701}).errorCode, 0);
    WaitUntil([] { return bool(JobOn(kPlot)); }, "the work to begin");
    // Counted while the work goes on. The count must be the same after it, so the finished
    // building may not be added to the one under construction.
    const int others = Model<BuildingInfoModel>()->GetCreateBuildingNum();
    // From here on the client hears nothing for five seconds. The job runs out by the client's own
    // clock, and the level and the menu must be right before the server confirms them.
    DelayServer(5);
    WaitUntil([] { return !JobOn(kPlot); }, "the work to end");
    EXPECT_EQ(LevelOn(kPlot), 1701);
    EXPECT_EQ(Model<BuildingInfoModel>()->GetCreateBuildingNum(), others);
    TapPlot(kPlot);
    WaitFor("Details");
    Wait(5);
    ExpectSameAsServer();
}

TEST_F(BuildingTest, WhatCanBeBuiltStaysOpenWhenTheServerSaysThatThePlotIsFree) {
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    Start();
    ASSERT_EQ(Ask("DestoryBuild", Msg::DestoryBuild{.blockId = kMine}).errorCode, 0);
    WaitUntil([] { return bool(JobOn(kMine)); }, "the work to begin");
    // The work ends on the client first, so the plot can be tapped while the server's word is
    // still on its way.
    DelayServer(5);
    WaitUntil([] { return !JobOn(kMine); }, "the work to end");
    TapPlot(kMine);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    EXPECT_TRUE(Sees("Metal Mine")) << "there is room for another one";
    Wait(5);
    // The server has now said that the plot is free, which the client knew already. Such news must
    // not close the window in which the player is choosing.
    EXPECT_EQ(TopWindow(), UIName::UI_ChooseBuilding_win);
    ExpectSameAsServer();
}

TEST_F(BuildingTest, AfterACancelledBuildingAnotherCanBeChosenAtOnce) {
    Start();
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1701}).errorCode, 0);
    WaitUntil([] { return bool(JobOn(kPlot)); }, "the work to begin");
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kPlot});
    Tap("cancelUpgradeGo");
    Server().faults.pushDelay = 3;  // the building still stands for these seconds
    Tap("normalGroup");
    Wait(0.5);
    // The client treats the plot as free as soon as the work is cancelled, though the building
    // still stands. Its removal follows while the window is open and must not close it.
    TapPlot(kPlot);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    WaitUntil([] { return !On(kPlot); }, "the plot to be cleared");
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_ChooseBuilding_win);
}

TEST_F(BuildingTest, WhatWasBuiltWhileTheLineWasLostStandsInTheCity) {
    Start();
    TapPlot(kPlot);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    // The answer is held back for 30 seconds and the server stops one second after the tap, so the
    // line breaks while the order is unanswered. The client can learn what became of it only after
    // it is online again.
    DelayServer(30);
    Tap("finishNowBtn");
    Wait(1);
    StopServer();
    Pass(20);
    StartServer();
    WaitUntilOnline();
    BackToMainScreen();
    ExpectSameAsServer();
    EXPECT_TRUE(On(kPlot));
}

// The server told first that one crew had finished, when the other one still worked.
TEST_F(BuildingTest, WhatWasTornDownWhileTheGameLayAsideIsGone) {
    GiveRiches();
    GiveShipLevel(8);
    GiveBuilding(kMine, BuildType::MineralFactory, 5);
    GiveBuilding(kNextMine, BuildType::MineralFactory, 2);
    Change([](server::Player& player) {
        // Two crews are needed, as an upgrade and a demolition go on at the same time.
        player.Get<Msg::VipInfo>().vipLv = ServerConfigManager::Instance()->GetActivationSecondQueueLv();
    });
    Start();
    StartUpgrade(kNextMine);
    ASSERT_EQ(Ask("DestoryBuild", Msg::DestoryBuild{.blockId = kMine}).errorCode, 0);
    WaitUntil([] { return bool(JobOn(kMine)); }, "the work to begin");
    for (const int block : {kNextMine, kMine}) {
        // Moves the clock to one second after the end of each job in turn. The empty change gives
        // the server a turn at that moment, so it deals with the first ending before the second is
        // due.
        Clock::Advance(static_cast<double>(JobOn(block)->TimeLeft() + 1));
        Server().Change([](server::World&) {});
    }
    ExpectSameAsServer();
    EXPECT_FALSE(On(kMine));
}

TEST_F(BuildingTest, AnIdleCrewIsLedToWhatCanGrowNow) {
    constexpr int kBarracks = 20, kLancer = 10101;
    GiveRiches();
    GiveFullCity();
    GiveBuilding(kBarracks, BuildType::Assault, 11);
    GiveBuilding(kMine, BuildType::MineralFactory, 11);
    Start();
    // Half an hour leaves something to collect in the mine, as the check below makes sure. That
    // must not keep the crew from being led there.
    Pass(1800);
    Ask<Msg::TrainTroopsResult>("TrainTroops",
                                Msg::TrainTroops{.blockId = kBarracks, .troopId = kLancer, .count = 100});
    ASSERT_EQ(Model<BuildingInfoModel>()->GetBuildStatuForBlockId(kMine), BuildStatusType::Collect);
    // The barracks is busy with its training, so the first round leads to the mine at level 11.
    // The end of the round raises the mine to 2112, level 12, and the second round has to lead
    // somewhere else.
    for (const bool isMineHighest : {true, false}) {
        Tap("freeBuild");
        WaitFor("Upgrade");
        EXPECT_EQ(Scene().GetFanPopup()->IsShownAround(kMine), isMineHighest);
        Hold("Upgrade", 0.6);  // while the camera still flies there
        WaitForWindow(UIName::UI_BuildingLevelUp);
        Back();
        Change([](server::Player& player) { server::City(player).SetLevelId(kMine, 2112); });
        Wait(0.5);
    }
}

// As when an order that was thought to be lost is carried out after all.
TEST_F(BuildingTest, TheWindowsOfAPlotFollowIt) {
    GiveRiches();
    GiveShipLevel(12);
    Start();
    TapPlot(kPlot);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    // The building appears although this window has not asked for it. The window must turn from
    // putting up a new building to the upgrade from level 1 to 2.
    Change([](server::Player& player) { server::City(player).SetLevelId(kPlot, 1701); });
    WaitFor(Word("UI.BuildingUpgrading", {1, 2}));
    EXPECT_EQ(On(kPlot)->Owner().Parent()->Children().size(), 1u) << "one building, and no picture of another";
    StartUpgrade(kPlot);
    WaitForWindow(UIName::UI_City);

    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kPlot});
    Tap("cancelUpgradeGo");
    WaitFor(Word("Tips.CancelUpBuilding"));
    // The work ends while the question is still open. Agreeing then must send neither a
    // cancellation nor a demolition, as the latter would tear down the finished building.
    Pass(60);
    ASSERT_FALSE(JobOn(kPlot));
    Agree();
    EXPECT_EQ(CountSent("CancelUpgradeBuilding") + CountSent("DestoryBuild"), 0) << "there is nothing to stop any more";

    TapPlot(20);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    // The choice of buildings has nothing left to offer once work begins on its plot, so it has to
    // close by itself.
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = 20, .buildId = 1801}).errorCode, 0);
    WaitForWindow(UIName::UI_City);
}

TEST_F(BuildingTest, AMineThatGrowsTakesNoOthersPlace) {
    GiveShipLevel(6);  // it allows four
    for (const int mine : {101, kMine, kNextMine}) GiveBuilding(mine, BuildType::MineralFactory, 3);
    Start();
    // The growing mine is there both as a building and as a job. Counted twice, it would make
    // three mines into four and use up what the ship's level allows, and no mine would be offered
    // on plot 102.
    StartUpgrade(kMine);
    TapPlot(102);
    EXPECT_TRUE(Sees("Metal Mine")) << Describe();
}

TEST_F(BuildingTest, WhatLiesInTheBagNeedNotBeBought) {
    // The player has 50'000 diamonds but no metal or energy, which have to come from items in the
    // bag.
    GiveRiches(0, 50'000);
    Start();
    Choose(kShip, "Upgrade");
    Tap("startFinishBtn");
    Agree();
    WaitUntil([] { return bool(JobOn(kShip)); }, "the work to begin");
    const auto used = Sent<Msg::QuickUseItems>(RouteName::QuickUseItem);
    // One request is sent for each resource, and each names one kind of item, used once. The
    // diamonds must be left untouched.
    ASSERT_EQ(used.size(), 2) << "metal and energy";
    for (const auto& use : used) {
        EXPECT_EQ(use->items.size(), 1);
        EXPECT_EQ(use->items.begin()->second, 1) << "no more than is missing";
    }
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, 50'000);
}

TEST_F(BuildingTest, FinishingAtOnceTakesWhatIsMissingFromTheBagToo) {
    GiveRiches(0, 50'000);
    GiveShipLevel(6);
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    Start();
    PushAfterAnswers();  // the player then has to order again, and nothing is used twice
    Choose(kMine, "Upgrade");
    Tap("finishNowBtn");
    Agree();
    Wait(2);
    const int used = CountSent("QuickUseItem");
    // The items have been used, but their gain came after the answers, so the level has not been
    // bought yet. The second order finds the resources in place, which is why the count of used
    // items does not rise.
    EXPECT_EQ(LevelOn(kMine), 2101);
    PushAfterAnswers(false);
    Tap("finishNowBtn");
    WaitUntil([] { return LevelOn(kMine) == 2102; }, "the next level");
    EXPECT_EQ(CountSent("QuickUseItem"), used);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, 50'000);
}

TEST_F(BuildingTest, WhatIsMissingOrWouldBeLostIsAskedAbout) {
    GiveRiches(0, 50'000);
    GiveBuilding(25, BuildType::Medical, 2);
    Change([](server::Player& player) {
        // With an empty bag the missing resources can be covered only with diamonds, so the
        // question names a price and some of the 50'000 are spent.
        player.Get<Msg::BagList>().bagInfo.clear();
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{10101, 10}};
    });
    Start();
    Choose(kShip, "Upgrade");
    Tap("startFinishBtn");
    Tap("costGroup");
    WaitUntil([] { return bool(JobOn(kShip)); }, "the work to begin");
    EXPECT_LT(Model<ResourceModel>()->GameMoney, 50'000);
    // The first crew now works on the ship. For a job of 100 seconds that leaves the second one,
    // which this player has never hired.
    EXPECT_EQ(FindBuildQueue(100), BuildQueue::SecondNeverHired);

    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {25});
    // Wounded soldiers depend on this building, so there is a question before its demolition
    // begins.
    Tap("cancelUpgradeGo");
    WaitFor(Word("Tips.WoundedBattalion"));
}

TEST_F(BuildingTest, TheEndOfTheShieldAndOfAResearchAreAskedAbout) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 8);
    GiveBuilding(kLaboratory, BuildType::Library, 1);
    Start();
    Choose(kShip, "Upgrade");
    Cast<BuildingUpgradeUI>(UIManager::GetCurrentUI())->Upgrade(/*isInstant=*/false);
    WaitFor(Word("Tips.Shieldcancel"));
    // Going on from level 8 would end the shield. The question has to come before the request, so
    // nothing may have been sent yet.
    EXPECT_EQ(CountSent("UpgradeBuilding"), 0);
    BackToMainScreen();

    // The laboratory is now busy with a research, which a demolition would end. The window
    // therefore asks with two buttons first.
    ASSERT_EQ(Ask("Research", Msg::Research{.techId = 101}).errorCode, 0);
    UIManager::OpenMenuUI(UIName::UI_BuildingDetail, {kLaboratory});
    Tap("cancelUpgradeGo");
    WaitForWindow(UIName::UI_ConfirmPopupWithTwoButton);
    Cast<ConfirmPopupWithTwoButton>(UIManager::GetCurrentUI())->ClickConfirmBtn();
    Wait(0.5);
    EXPECT_FALSE(JobOn(kLaboratory));
}

TEST_F(BuildingTest, ASecondCrewWorksOnlyWhileItIsHired) {
    GiveRiches();
    GiveShipLevel(10);
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    Start();
    Tap("payBuild");
    WaitFor(Word("Tips.NotOpened"));
    WaitFor("buyBtn");
    BackToMainScreen();
    StartUpgrade(kMine);
    // A hired crew comes as an entry in the list of jobs, with the times of its hiring and its
    // leaving but without a building. This one leaves in 120 seconds.
    Change([](server::Player& player) {
        const auto now = static_cast<int>(player.Now());
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(
            MakeRef<Msg::Job>(Msg::Job{.expire = now + 120, .queue_buy_time = now}));
    });
    Settle();
    // The first crew is busy, so both answers are about the second. It has time for 100 seconds of
    // work, but with 200 it would leave before the end.
    EXPECT_EQ(FindBuildQueue(100), BuildQueue::Free);
    EXPECT_EQ(FindBuildQueue(200), BuildQueue::SecondLeavesTooEarly);
    Tap("payBuild");
    Wait(1);
    EXPECT_FALSE(Sees("buyBtn")) << "the hired crew is led to something to build";
}

// A player who has hired a second crew before is asked, and then the server refuses.
TEST_F(BuildingTest, ADemolitionIsNotHeldBackByACrewThatHasLeft) {
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    Start();
    for (const bool wasHired : {false, true}) {
        SCOPED_TRACE(wasHired);
        const int64_t now = OvrenUtils::GetCurrentSeverTime();
        Msg::UpgradeBuildingList list;
        // The ship's job takes the one crew that the player has.
        list.jobList = {
            MakeRef<Msg::Job>(Msg::Job{.id = 102, .jobType = 2, .starTimeTS = now, .blockId = kShip, .needTime = 600})};
        // Adds a crew that was hired two minutes ago and left one minute ago. It cannot work any
        // more, but its entry shows that the player has hired before, and this alone changes the
        // hint.
        if (wasHired)
            list.jobList.push_back(MakeRef<Msg::Job>(
                Msg::Job{.expire = static_cast<int>(now - 60), .queue_buy_time = static_cast<int>(now - 120)}));
        Push(list);
        Wait(0.5);
        Choose(kMine, "Details");
        Tap("cancelUpgradeGo");
        WaitFor(Word(wasHired ? "Tips.DemolitionOfBuildings" : "Tips.BuildingQueueFull"));
        BackToMainScreen();
        Wait(1.5);
    }
}

TEST_F(BuildingTest, BuildingsWithoutEffectsAndWithTextsHaveTheirDetails) {
    constexpr int kQuarters = 7, kSupplyPad = 9;
    GiveShipLevel(8);
    GiveBuilding(kQuarters, BuildType::Cabin, 6);
    Start();
    // The supply pad has the ordinary window for its details. The quarters, whose levels also
    // bring texts, have one of their own.
    Choose(kSupplyPad, "Details");
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingDetail);
    BackToMainScreen();
    Wait(1.5);
    Choose(kQuarters, "Details");
    EXPECT_EQ(TopWindow(), UIName::UI_SpecialBuildingDetail_win);
    WaitFor("Roomy lodgings");
    BackToMainScreen();
    Wait(1.5);
    Choose(kQuarters, "Upgrade");
    EXPECT_EQ(TextOf("unlockName"), Word("UI.NextLevelUnlock"));
    EXPECT_EQ(TextOf("unlockVal"), "Roomy lodgings\nBuilding speed +1%\nTroops in a rally +400");
    // All that the level brings stands in the text above, so the list of single values is hidden.
    EXPECT_FALSE(Sees("resultScrollView"));
}

TEST_F(BuildingTest, TheKingdomsLimitHoldsTheShipBack) {
    GiveRiches();
    Start();
    Change([](server::Player& player) {
        // Holds the ship at level 1 for the next 600 seconds.
        player.Get<Msg::ShipLvLimitInfo>() = {
            .limitLevel = 1, .limitType = 2, .openTime = static_cast<int32_t>(player.Now() + 600)};
    });
    Settle();
    EXPECT_FALSE(Model<BuildingInfoModel>()->IsCanUpgradeNow(kShip)) << "an idle crew would be led there";
    Choose(kShip, "Upgrade");
    Tap("startFinishBtn");
    WaitFor(Word("Warm.PlayerShipLevelIsServerLimit"));
    // The server refuses by itself too, so the limit does not depend on the hint in the window.
    EXPECT_GT(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kShip}).errorCode, 0);
    // Leads to the time of opening, at which the limit no longer counts and the same upgrade goes
    // through.
    Pass(600);
    EXPECT_TRUE(Model<BuildingInfoModel>()->IsCanUpgradeNow(kShip));
    Tap("finishNowBtn");
    WaitUntil([] { return LevelOn(kShip) % 100 == 2; }, "the next level");
}

TEST_F(BuildingTest, TheGoalThatLiftsTheShipsLimitIsCountedFromItsBeginning) {
    // Sets the ship's level, starts the game again and reads the count from the window, so each
    // call begins with freshly loaded data.
    const auto count = [this](int shipLevel) {
        GiveShipLevel(shipLevel);
        Restart();
        Choose(kShip, "Upgrade");
        return TextOf("limitCount");
    };
    Start();
    EXPECT_THAT(count(12), testing::EndsWith("/10"));
    // Three days later another goal is the next one. At ship level 16 the window must then show no
    // count at all.
    Pass(3 * 24 * 3600);
    EXPECT_EQ(count(16), "") << "another milestone comes first";
}

TEST_F(BuildingTest, TheServerKeepsToTheRules) {
    GiveRiches();
    GiveBuilding(kShip, BuildType::Ship, 10);
    GiveBuilding(kRampart, BuildType::Bridge, 10);
    GiveBuilding(kLaboratory, BuildType::Library, 10);
    GiveBuilding(kMine, BuildType::MineralFactory, 1);
    GiveItem(ItemId::ShipPart, 3);
    Start();
    // The next request builds on plot 20, so the plot is free. It is still no place for a mine.
    EXPECT_GT(Ask("SwapBlockBuilding", Msg::SwapBlockBuilding{.blockId1 = kMine, .blockId2 = 20}).errorCode, 0);
    ASSERT_EQ(Ask("CreateBuilding", Msg::CreateBuilding{.blockId = 20, .buildId = 1201}).errorCode, 0);
    EXPECT_GT(
        Ask("CreateBuilding", Msg::CreateBuilding{.blockId = kPlot, .buildId = 1201, .isInstant = true}).errorCode, 0)
        << "there may be one, and that is being built";
    // Lets the building on plot 20 be finished, so that the crew is free for the ship.
    Pass(10);

    const auto diamonds = OnServer<Msg::ResourceInfo>().money;
    StartUpgrade(kShip);
    // Five parts are needed. Three come from the bag and the other two are bought for 80 diamonds
    // each, 160 together.
    EXPECT_EQ(Model<BagModel>()->GetBagInfoForId(ItemId::ShipPart)->count, 0);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, diamonds - 2 * 80) << "two parts were missing";
    // The ship is already being upgraded, and paying to be done at once does not allow a second
    // order.
    EXPECT_GT(Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kShip, .isInstant = true}).errorCode, 0);
}

TEST_F(BuildingTest, EachLevelOfTheShipHasOneGift) {
    GiveBuilding(kShip, BuildType::Ship, 5);
    Start();
    // The ship is at level 5, so the gift of level 6 is not due yet and the server keeps it.
    EXPECT_GT(Ask("GetGrowthRoadReward", Msg::GetGrowthRoadReward{.Id = 6}).errorCode, 0);
    Choose(kShip, "Growth");
    EXPECT_FALSE(Sees(Word("ShipGrowth.2"))) << "the track begins one step before the ship's level";
    Tap(Word("ShipGrowth.4"));
    Tap("getBtn");
    const auto step = WarshipGrowthRewardManager::Instance()->GetDataByID(4);
    WaitUntil([&] { return GrowthRoad::StateOf(*step) == GrowthRoad::State::Taken; }, "the gift");
}

TEST_F(BuildingTest, AFireEatsTheWallUntilItIsPutOut) {
    GiveRiches();
    Start();
    const auto city = Model<BuildingInfoModel>();
    const int strength = city->GetBridgeInfo()->MaxDefence;
    Change([](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        // The burning is reckoned from the last update, so both times have to begin now. Old ones
        // would count damage for a time before the fire.
        wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
        wall.EndBurnTime = wall.StartBurnTime + 36'000;
    });
    Pass(1);
    EXPECT_TRUE(city->IsShowBridgeFire());
    // Marks the fire as seen. That ends the showing of it but not the fire, which goes on eating
    // the wall.
    city->ShowBridgeFire();
    EXPECT_FALSE(city->IsShowBridgeFire());
    EXPECT_TRUE(city->GetBridgeInfo()->IsBurn) << "though the player has seen it";
    const auto expect = [&](double points) {
        EXPECT_NEAR(OnServer<Msg::BridgeInfo>().CurDefence, points, 5);
        EXPECT_NEAR(city->GetBridgeInfo()->CurDefence, points, 10) << "the client counts by itself for a minute";
    };
    Pass(3600);
    // An hour of fire takes a fifth of the full strength.
    expect(strength * 0.8);
    // At that rate the wall would be gone after five hours. After nine it must stand at a tenth,
    // where the damage stops.
    Pass(8 * 3600);
    expect(strength / 10);  // it never falls by fire alone
    EXPECT_EQ(Ask("OutFire", Msg::OutFire{}).errorCode, 0);
    const int burnt = city->GetBridgeInfo()->CurDefence;
    EXPECT_EQ(Ask("BridgeRepair", Msg::BridgeRepair{}).errorCode, 0);
    EXPECT_GT(city->GetBridgeInfo()->CurDefence, burnt);
    // The repair just before has started a waiting time, so the server refuses the next one.
    EXPECT_GT(Ask("BridgeRepair", Msg::BridgeRepair{}).errorCode, 0) << "too soon";
}

// The server sends the points once a minute. In between, the client counts by itself.
TEST_F(BuildingTest, ThePointsOfABurningRampartDoNotJump) {
    GiveBuilding(kRampart, BuildType::Bridge, 10);
    Start();
    Change([](server::Player& player) { server::SetOnFire(player); });
    Pass(1);
    const auto points = [] { return Model<BuildingInfoModel>()->GetBridgeInfo()->CurDefence; };
    const int first = points();
    // The 70 seconds include at least one update from the server. If the client counted at another
    // pace, its points would jump when that update arrives.
    for (int second = 0, last = first; second < 70; ++second) {
        Pass(1);
        // Puts the new points into last and compares the former ones with them, so each second is
        // measured against the one before.
        EXPECT_NEAR(std::exchange(last, points()), points(), 6);
    }
    // Shows that the points do fall. Without this, a client that did not count at all would pass
    // the small steps above.
    EXPECT_LT(points(), first - 30);
}

TEST_F(BuildingTest, ARampartThatBecomesWeakerStaysAsDamagedAsItWas) {
    GiveBuilding(kRampart, BuildType::Bridge, 10);
    Start();
    const auto city = Model<BuildingInfoModel>();
    const int before = city->GetBridgeInfo()->MaxDefence;
    Change([=](server::Player& player) {
        // The wall is at a tenth of its strength when its level falls from 10 to 5. The points
        // must shrink with the maximum: with a maximum falling from 1000 to 600, 100 points would
        // become 60.
        player.Get<Msg::BridgeInfo>().CurDefence = before / 10;
        server::City(player).SetLevelId(kRampart, BuildType::Bridge * 100 + 5);
    });
    Wait(0.5);
    ASSERT_LT(city->GetBridgeInfo()->MaxDefence, before);
    EXPECT_NEAR(city->GetBridgeInfo()->CurDefence, city->GetBridgeInfo()->MaxDefence / 10, 5);
}

TEST_F(BuildingTest, AFreeRepairCostsNothing) {
    Start();
    // Leaves the wall the given number of points short of its full strength, then waits until the
    // open window has taken that in.
    const auto damage = [&](int points) {
        Change([=](server::Player& player) {
            auto& wall = player.Get<Msg::BridgeInfo>();
            wall.CurDefence = wall.MaxDefence - points;
        });
        Wait(1.5);
    };
    const auto canPay = [&] { return Find("RepaireAllBtn")->GetComponent<Button>()->IsInteractable(); };
    // One missing point is enough to make the button usable.
    damage(1);
    const auto city = Model<BuildingInfoModel>();
    UIManager::OpenMenuUI(UIName::UI_BuildingDefense, {city->GetBlockIdByType(BuildType::Bridge)});
    Wait(1.5);
    EXPECT_TRUE(canPay());
    Tap("RepaireAllBtn");
    Wait(1.5);
    EXPECT_EQ(city->GetBridgeInfo()->CurDefence, city->GetBridgeInfo()->MaxDefence);
    EXPECT_FALSE(Sent<Msg::BridgeRepair>(RouteName::BridgeRepair).at(0)->IsMax) << "a free repair was enough";
    // The free repair has just been used, so the same damage now leads to a question about the
    // price instead of a repair.
    damage(1);
    Tap("RepaireAllBtn");
    WaitForWindow(UIName::UI_ConfirmPopup);
}

TEST_F(BuildingTest, ARampartThatBurnsOrBecomesWholeMeanwhileTakesTheQuestionBack) {
    GiveRiches();
    Start();
    // Sets the wall to a fraction of its full strength, 3 being a third and 1 the whole. The times
    // of the fire are set in either case, and IsBurn decides whether it counts.
    const auto change = [&](int part, bool burns) {
        Change([=](server::Player& player) {
            auto& wall = player.Get<Msg::BridgeInfo>();
            wall.CurDefence = wall.MaxDefence / part;
            wall.IsBurn = burns;
            wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
            wall.EndBurnTime = wall.StartBurnTime + 600;
        });
        Wait(1.5);
    };
    const auto ask = [&] {
        change(3, false);
        Tap("RepaireAllBtn");
        WaitForWindow(UIName::UI_ConfirmPopup);
    };
    UIManager::OpenMenuUI(UIName::UI_BuildingDefense);
    Wait(1);
    // Two things make the open question pointless: a fire breaking out with the damage unchanged,
    // and a wall that has become whole. Each must close it and leave the window of the wall below.
    for (const auto& [part, burns] : {std::pair(3, true), {1, false}}) {
        ask();
        change(part, burns);
        EXPECT_EQ(TopWindow(), UIName::UI_BuildingDefense) << "burns: " << burns;
    }
    ask();
    // The price is read from the question itself, so the check compares what the player was told
    // with what is taken.
    const int before = OnServer<Msg::ResourceInfo>().money, price = std::stoi(TextOf("CostText"));
    const Vector2 confirm(Find("costGroup")->Position());
    // The second tap lands where the button was. Exactly one price may be missing afterwards.
    TapTwice(confirm);
    Wait(1.5);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before - price);
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingDefense);
}

TEST_F(BuildingTest, AFireThatIsOverLeavesNoSignOnEitherRampartAndNoQuestion) {
    GiveRiches();
    Start();
    Change([](server::Player& player) {
        auto& wall = player.Get<Msg::BridgeInfo>();
        wall.IsBurn = true;
        wall.StartBurnTime = wall.UpdateTime = static_cast<int32_t>(player.Now());
        wall.EndBurnTime = wall.StartBurnTime + 600;
    });
    // Goes through all the buildings in the scene instead of asking one rampart, so a sign left on
    // either of the two is found.
    const auto burningSigns = [] {
        return std::ranges::count(SceneObject::FindComponents<BaseBuilding>(), BuildTipsStatus::Burning,
                                  [](const auto& building) { return building->GetTipsStatus(); });
    };
    Pass(1);
    EXPECT_GT(burningSigns(), 0);
    UIManager::OpenMenuUI(UIName::UI_BuildingDefense);
    Tap("OutFireNode");
    WaitForWindow(UIName::UI_ConfirmPopup);
    // The fire ends after 600 seconds by itself, while the question about putting it out is open.
    // The signs must go and the question must close without an answer.
    Pass(700);
    EXPECT_EQ(burningSigns(), 0);
    WaitForWindow(UIName::UI_BuildingDefense);
}

TEST_F(BuildingTest, ANewBuildingTellsItsValueOnce) {
    Start();
    TapPlot(kPlot);
    Tap("Build_btn");
    WaitForWindow(UIName::UI_BuildingLevelUp);
    // Before the first level there is no present value, so that field stays empty and the whole
    // value appears as the gain.
    EXPECT_EQ(TextOf("ResultValue"), "");
    EXPECT_EQ(TextOf("ResultValueBuff"), "+30");
}

TEST_F(BuildingTest, TheShipFirstListsWhatItsNextLevelOpens) {
    GiveShipLevel(8);
    Start();
    Choose(kShip, "Upgrade");
    // The rows are picked by their index, so the checks below also hold the new building to the
    // first place in the list.
    const auto rows = SceneObject::FindComponents<BuildingUpgradeRetCell>();
    const auto textIn = [&](size_t row, const char* part) {
        return rows.at(row)->Owner().FindChild(part)->GetComponent<Text>()->GetText();
    };
    EXPECT_EQ(textIn(0, "ResultName"), Word("Tips.OneMoreBuilding"));
    EXPECT_EQ(textIn(0, "ResultValueBuff"), "Hospital");
    EXPECT_TRUE(Sees("Troops in a march"));
}

TEST_F(BuildingTest, AllThatALevelBringsIsListed) {
    GiveBuilding(kPlot, BuildType::Warehouse, 7);
    Start();
    Choose(kPlot, "Upgrade");
    EXPECT_EQ(SceneObject::FindComponents<BuildingUpgradeRetCell>().size(), 4);
    // A kind of goods whose safe amount is still zero has its row too, so the player sees all that
    // the storehouse protects.
    EXPECT_TRUE(Sees("Safe aether")) << "though none is safe yet at the next level";
}

TEST_F(BuildingTest, TheStorehousesTableCountsItsBonusOnce) {
    GiveBuilding(kPlot, BuildType::Warehouse, 7);
    Start();
    // The bonus is known to the client before the table is made. If it were added both to the
    // level's value and again for the row, the figure would no longer be 7K.
    Push(Msg::EffectList{.effects = {{EffectModel::DepotAddition, 4000}}});
    const auto levels = Model<BuildingInfoModel>()->GetMoreBuildInfo(BuildType::Warehouse, kPlot);
    EXPECT_EQ(levels.at(0).infoList.at(2), "7K");
    EXPECT_EQ(levels.at(0).infoList.at(4), "0");
}

TEST_F(BuildingTest, AnOfferToSpeedUpLeadsToTheItems) {
    GiveRiches();
    Start();
    StartUpgrade(kShip);
    UIManager::OpenMenuUI(UIName::UI_PreBuildSpeedup, {kShip});
    Cast<PreBuildSpeedUp>(UIManager::GetCurrentUI())->ClickSpeedUp();
    WaitForWindow(UIName::UI_QuickUseSpeedUp);
}

TEST_F(BuildingTest, CellsFindWhatAnUpgradeNeedsAndBringsByTheirPlace) {
    Start();
    // Builds a cell under the windows and gives it nothing but the index 0. The cell looks up its
    // contents in the shared lists by that index, so the lists must be filled before this is
    // called.
    const auto make = [](const char* cell) {
        const auto object = AssetManager::Instance()->LoadPrefab(cell)->Instantiate(UIManager::GetWindowRoot());
        object->GetComponent<BaseItemData>()->ChangeData(0, {});
        return object;
    };
    int led = 0;
    ShipUpgradeServices& lists = *ShipUpgradeServices::GetInstance();
    lists.conditionList = {MakeRef<ShipUpgradeCondition>(ShipUpgradeCondition{
        .conditionName = "Ore", .iconName = "btn_Upgrade", .NotEnoughAction = [&led](const Values&) { ++led; }})};
    lists.resultList = {MakeRef<ShipUpgradeResult>(ShipUpgradeResult{.name = "Rampart", .level = 3})};
    const auto condition = make("ShipUpgradeCondition_cell");
    EXPECT_EQ(TextOf("number"), "Ore");
    // Stands for the tap of a player who lacks the resource. The cell must run the action stored
    // with the condition, and run it once.
    condition->GetComponent<ShipUpgradeConditionItem>()->ClickNotEnoughtResource();
    EXPECT_EQ(led, 1);
    make("LevelUpResult_cell");
    EXPECT_EQ(TextOf("levelName"), Word("UI.MaxLevel", {3}));
    // The lists are shared by the whole game and hold an action that refers to the local counter,
    // so they are emptied before the test ends. After that, index 0 must give nothing.
    lists.ClearListData();
    EXPECT_FALSE(lists.GetDataForIndex(0) || lists.GetResultDataForIndex(0));
}

TEST(ShipUpgradeResultTest, HalvesGoToTheEvenNeighbour) {
    ShipUpgradeResult result;
    // The gain is 12.5, which lies halfway between 12 and 13 and goes to the even 12. Ordinary
    // rounding of halves would show 13.
    result.AppendNumberString(100, 112.5, "%");
    EXPECT_EQ(result.number, "100%<color=\"#00FF0F\">+12%</color>");
    // Without a difference there is no coloured part. The result also shows that each call writes
    // the text anew and does not add to what the call before has left.
    result.AppendNumberString(100, 100, "%");
    EXPECT_EQ(result.number, "100%");
}

}  // namespace
