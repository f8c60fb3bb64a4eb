/*
 * Checks the guidance that leads a player by a pointing hand to what a task asks for. A test
 * usually prepares the player on the server, starts the game and begins a run with Go or one of
 * the guide's own calls; Finger::Follow then taps where the hand points and returns the names of
 * what it tapped, which is compared with the expected way. ExpectFree then shows that the run has
 * ended and the screen obeys the player again. The tests cover the way of each shown kind of task,
 * runs that the player breaks off, and locked runs that cannot be left, together with what happens
 * when scenes, windows or the connection change in between.
 */
#include <gmock/gmock.h>

#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/screen/City.h"
#include "city/screen/TopBar.h"
#include "core/AppState.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "events/activities/ActivityModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTask.h"
#include "gds/Dialoge.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/LibiaryTech.h"
#include "gds/MainTask.h"
#include "gds/TaskTypeNew.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/growth/ExpsItem.h"
#include "patches/PatchScript.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/HeroStatus.h"
#include "rules/ItemId.h"
#include "rules/RandomEventType.h"
#include "rules/TaskKindId.h"
#include "server/hero/Heroes.h"
#include "tests/events/guidance/Finger.h"
#include "tests/support/FullCity.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "tests/support/InACopy.h"
#include "tests/support/MapSetup.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/AutomaticPopupManager.h"

namespace {

using Parameters = OvrenTaskManager::Parameters;
// Guide kinds. The raid is a locked run; the campaign lesson is marked as seen in the full city.
constexpr int kRaidGuide = 601, kCampaignLesson = 1403;

class GuidanceTest : public GameTest {
protected:
    static OvrenTaskManager& Guide() { return *OvrenTaskManager::Instance(); }
    // Begins a run for a kind of task without a row of a task table: the last argument is that
    // row's id, and 0 stands for none. ATapThatDoesTheTaskIsTheLastOne passes a real id. Note that
    // the guide takes the parameters before the kind.
    static void Go(int kind, const Parameters& parameters) { Guide().StarGuideTask(parameters, kind, 0); }

    // The gifts come before Start, so the game opens with them. The lesson is recorded after it,
    // because it is kept in the client's model, and so it does not mix its own steps into the ways
    // to missions.
    void StartInFullCity() {
        GiveRiches();
        GiveFullCity();
        GiveHero(20001);
        Start();
        Model<PlayerInfoModel>()->AddGuideTypeData(kCampaignLesson);
    }

    // Through all that is staged and said.
    void SitThrough() {
        // Gives up after 90 rounds without an error of its own, so the caller has to check
        // afterwards that the run is over, mostly with ExpectFree.
        for (int second = 0; second < 90 && OvrenTaskManager::IsInGuide(); ++second) {
            Wait(1);
            if (TopWindow() == UIName::UI_ExpeditionPlot) Tap("Skip");
            // IsShown is asked first because Await would block until a hand appears, and a talk or
            // a film can run for long without one.
            if (Finger::IsShown() && Finger::Await(*this)) Finger::Tap(*this);
        }
    }

    // Replaces the whole list, so this is the only main task. Setting the same state twice changes
    // nothing; a test that needs a task to become done once more sets it to running in between.
    void SetMainTask(int id, int state) {
        Change([=](server::Player& player) {
            player.Get<Msg::MainTasks>().Tasks = {MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = state})};
        });
    }
    void GoToMap() {
        Tap("StarMapBtn");
        WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
        Wait(2);
    }

    // Shows that a run has left nothing behind: no lock, no hidden part of the screen, and a
    // button that still works. It ends on the main screen, so loops can begin their next run from
    // there. It is no help in the middle of a run, since it expects the run to be over.
    void ExpectFree() {
        EXPECT_FALSE(OvrenTaskManager::IsInGuide());
        EXPECT_FALSE(OvrenTaskManager::CanNotShowCity());
        Wait(3);
        BackToMainScreen();
        EXPECT_TRUE(UIManager::GetHUDRoot()->IsActive());
        EXPECT_TRUE(UIManager::GetTopRoot()->IsActive());
        Tap("bag button");
        // With the bag open there is no CurrentUI, so this tells that the tap got through.
        WaitUntil([] { return !UIManager::CurrentUI(); }, "the bag");
        BackToMainScreen();
    }
};

// ---- Every kind of task

struct Way {
    // One kind of task with the taps expected on its way. The output operator prints just the
    // kind, and the test names are made from it, so a kind may stand in the table only once:
    // GoogleTest refuses two equal names.
    int kind;
    Parameters parameters;
    std::string taps;
    bool isCitySmall = false;  // a full one has no land left
    friend std::ostream& operator<<(std::ostream& out, const Way& way) { return out << way.kind; }
};

// The taps are names of controls joined by spaces, as Finger::Follow returns them, with "plot" for
// a tap on the scene. The row for Build, for example, expects a tap on the land, one on Build_btn
// and one on the button that finishes at once. An empty string means that the hand has nothing to
// point at, for instance because a window or a message is all there is.
const Way kWays[] = {
    {TaskKindId::Gather, {2, 100}, "search find MapButton.Gather march"},
    {TaskKindId::Build, {21, 9}, "plot Build_btn finishNowBtn", true},
    {TaskKindId::Upgrade, {BuildType::Library, 11}, "startFinishBtn"},
    {TaskKindId::OpenLand, {1}, "plot Unlock_btn", true},
    {TaskKindId::FillPlots, {9}, "plot", true},
    {TaskKindId::ResearchAny, {1}, "TechRecommendInfos finishNow"},
    {TaskKindId::Research, {101, 1}, "ico ico finishNow"},
    {TaskKindId::TeachHeroes, {12, 40}, "HeroView_cell(Clone) LevelUpButton upButton"},
    {TaskKindId::Recruit, {1}, "OneButton"},
    {TaskKindId::HoldOffices, {2}, "emptyGo appoint emptyGo appoint"},
    {TaskKindId::Explore, {3}, "HeroExplore_cell(Clone)"},
    {TaskKindId::HaveGoodHeroes, {3, 1}, "OneButton"},
    {TaskKindId::FindTitanGear, {1, 1, 1}, "levelUp"},
    {TaskKindId::UseNotes, {20}, ""},
    {TaskKindId::Heal, {1}, ""},
    {TaskKindId::BeatMonsters, {8, 5}, "search find MapButton.Attack march"},
    {TaskKindId::BeatBosses, {1, 1}, "search find"},
    {TaskKindId::BeatWithOneType, {1, 5}, "search find MapButton.Attack march"},
    {TaskKindId::Scout, {1}, ""},
    {TaskKindId::FightInRally, {1}, "search find"},
    {TaskKindId::WinMission, {101, 1}, "Chaptes"},
    {TaskKindId::WinAnyMissions, {1}, ""},
    {TaskKindId::WinWithHero, {5007001, 1}, "Chaptes"},
    {TaskKindId::WinWithoutTitan, {1}, ""},
    {TaskKindId::WinInPairs, {1}, ""},
    {TaskKindId::WinAllStars, {1}, ""},
    {TaskKindId::WinAsCombo, {1}, ""},
    {TaskKindId::JoinAlliance, {1}, "AllianceBtn"},
    {TaskKindId::HelpAllies, {1}, "AllianceBtn"},
    {TaskKindId::Donate, {1}, "AllianceBtn"},
    {TaskKindId::SendGoods, {100}, ""},
    {TaskKindId::HelpWithSupplies, {1}, "AllianceBtn"},
    {TaskKindId::Reinforce, {1}, ""},
    {TaskKindId::Collect, {1, 100}, "plot"},
    {TaskKindId::MeetPeople, {1}, ""},
    {TaskKindId::Train, {1, 10}, "train"},
    {TaskKindId::TrainAny, {10}, "train"},
    {TaskKindId::Muster, {1, 10}, "train"},
    {1901, {1}, "plot"},
    {TaskKindId::LogIn, {1}, ""},
    {TaskKindId::ChooseName, {1}, ""},
    {TaskKindId::FindInMines, {1}, "plot"},
    {TaskKindId::GrowStrong, {1}, "finishNowBtn"},
    {TaskKindId::RaiseEffect, {1501, 1}, "startFinishBtn"},
    {TaskKindId::Shop, {1}, ""},
    {TaskKindId::ShopWithHonour, {1}, "AllianceBtn"},
    {TaskKindId::SpeedUp, {1}, ""},
    {TaskKindId::UseItems, {5001021, 1}, ""},
    {4001, {1}, "backBtn"},
    {4002, {1}, "plot"},
    {4003, {101}, "finishNow"},
    {4004, {1}, ""},
    {4005, {4}, "EventButton tap"},
    {4009, {6}, ""},
    {4011, {0}, "plot AllianceBtn"},
    {9606, {0}, "task button"},
    {4012, {0}, "ef_UI_Select_Frame_UnitPnl(Clone)"},
};

// Runs once for each row of kWays, each time with a new player.
class WayTest : public GuidanceTest, public testing::WithParamInterface<Way> {};

TEST_P(WayTest, LeadsToTheVeryButtonAndLeavesThePlayerFree) {
    if (GetParam().isCitySmall) {
        GiveRiches();
        GiveShipLevel(2);
        Start();
    } else {
        StartInFullCity();
    }
    AllowError("error code");  // the last button may be refused because the player lacks something
    Go(GetParam().kind, GetParam().parameters);
    // Follow goes on until the run ends or ten taps are made, so a step too many fails here just
    // as a missing one does.
    EXPECT_EQ(Finger::Follow(*this), GetParam().taps);
    ExpectFree();
}
INSTANTIATE_TEST_SUITE_P(Kinds, WayTest, testing::ValuesIn(kWays), testing::PrintToStringParamName());

// Fails as soon as the table of kinds gains a shown kind without a row in kWays. The reverse is
// allowed: kWays also holds guides that are not kinds of tasks in that table.
TEST_F(GuidanceTest, NoKindOfTaskIsWithoutItsWayAbove) {
    Start();
    for (const auto& [id, kind] : TaskTypeNewManager::Instance()->GetAllDataDict())
        if (kind->GetIsShow()) EXPECT_TRUE(std::ranges::count(kWays, id, &Way::kind)) << id;
}

TEST_F(GuidanceTest, ConversationsShowEverySpeakerWhoDoesNotStandInTheStreet) {
    Start();
    constexpr int kArrival = 9015;
    std::set<int> withoutFigure;
    // Collects the group of each line whose speaker has no picture. The set drops repeated groups,
    // so the single expected element means that the arrival is the only conversation with such
    // lines.
    for (const auto& [id, line] : DialogeManager::Instance()->GetAllDataDict())
        if (!GuideManager::IsGiven(line->GetIcon())) withoutFigure.insert(line->GetDialogeGroup());
    EXPECT_THAT(withoutFigure, testing::ElementsAre(kArrival));
}

TEST_F(GuidanceTest, ATaskToBuySomethingDoesNotLeadToOffersForMoney) {
    Start();
    Go(TaskKindId::Shop, {1});
    WaitForWindow(UIName::UI_Shop);
    // The window alone would not tell the tabs apart; this item shows that the one with goods is
    // open.
    EXPECT_TRUE(Sees("Speed-ups"));
}

// Three heroes have level 20 and quality 3, and those from 20004 to 20021 have level 10 and
// quality 1, the highest level for it. Only 20022, at level 4, can still learn. Its place at the
// end of the ids makes sure that the way searches the whole list.
TEST_F(GuidanceTest, ATaskToTeachLeadsToAHeroWhoCanStillLearnAnywhereInTheList) {
    constexpr int kLast = 20022, kHighestOfCommon = 10;
    // The team is beyond the first days, in which everybody keeps up with it.
    for (const int hero : {20001, 20002, 20003}) {
        GiveHero(hero, 2 * kHighestOfCommon);
        Change([=](server::Player& player) { server::Heroes(player).Get(hero).qualityLevel = 3; });
    }
    for (int hero = 20004; hero <= kLast; ++hero) {
        GiveHero(hero, hero == kLast ? 4 : kHighestOfCommon);
        Change([=](server::Player& player) { server::Heroes(player).Get(hero).qualityLevel = 1; });
    }
    Start();
    // For level 10, the others are already there. For level 20, the common ones would need a
    // promotion first, so the same hero is expected both times.
    for (const int level : {kHighestOfCommon, 2 * kHighestOfCommon}) {  // the others have it, or are promoted first
        Go(TaskKindId::TeachHeroes, {30, level});
        EXPECT_EQ(Finger::Follow(*this), "HeroView_cell(Clone) LevelUpButton upButton");
        EXPECT_THAT(TextOf("heroName"),
                    testing::HasSubstr(Model<HeroModel>()->GetOwnHeroDataForId(kLast)->GetHeroName()));
        BackToMainScreen();
    }
}

// Each hero lacks one level, so one tap on upButton is enough and the run has to turn to the next
// page. The number and direction of the turns depend on the order of the list, which is why a
// pattern is compared. The dots around Clone stand for the brackets, which would mean a group.
TEST_F(GuidanceTest, ATaskToTeachSeveralHeroesLeadsFromOnePageToTheNext) {
    constexpr int kHeroes[] = {20001, 20002, 20003}, kLevel = 10;
    for (const int hero : kHeroes) GiveHero(hero, kLevel - 1);
    GiveItem(ItemId::HeroExp100, 500);
    Start();
    Go(TaskKindId::TeachHeroes, {3, kLevel});
    EXPECT_THAT(Finger::Follow(*this), testing::MatchesRegex("HeroView_cell.Clone. LevelUpButton upButton"
                                                             "(( left| right)+ LevelUpButton upButton)+"));
    for (const int hero : kHeroes) EXPECT_EQ(Model<HeroModel>()->GetOwnHeroDataForId(hero)->level, kLevel) << hero;
    Wait(1);
    ExpectFree();
}

// The goal of level 11 is one above what a common hero can reach. The first run therefore has to
// promote him, and the second, with the very same goal, can teach him.
TEST_F(GuidanceTest, ATaskToTeachLeadsToThePromotionOfAHeroWhoCanNotLearnMore) {
    constexpr int kHero = 20002, kHighestOfCommon = 10;
    GiveHero(20001);
    GiveHero(kHero, kHighestOfCommon);
    Start();
    // Looks the hero up anew at each call, so that the quality after the promotion is read and not
    // an earlier copy.
    const auto hero = [] { return Model<HeroModel>()->GetOwnHeroDataForId(kHero); };
    // Gives one of each piece that the next quality asks for, so nothing but the taps is missing.
    for (const int piece : hero()->mHeroColourTable->GetNextHeroColourItemId())
        GiveItem(HeroColourItemManager::Instance()->GetDataByID(piece)->GetToItemID(), 1);
    EXPECT_EQ(Model<HeroModel>()->GetReminderCount(), 1) << "marked on the first day, too";
    Go(TaskKindId::TeachHeroes, {1, kHighestOfCommon + 1});
    EXPECT_EQ(Finger::Follow(*this), "HeroView_cell(Clone) OneKeyEquipment UpQualityButton UpButton");
    Wait(1);
    EXPECT_EQ(hero()->qulityLevel, 2);
    BackToMainScreen();
    Go(TaskKindId::TeachHeroes, {1, kHighestOfCommon + 1});
    EXPECT_EQ(Finger::Follow(*this), "HeroView_cell(Clone) LevelUpButton upButton");
}

TEST_F(GuidanceTest, BattleNotesAreSavedForTheTeamWhileItNeedsAPromotion) {
    constexpr int kFighter = 20001, kOther = 20002, kHighestOfCommon = 10;
    GiveHero(kFighter, kHighestOfCommon);
    GiveHero(kOther, 1);
    GiveItem(ItemId::HeroExp100, 500);
    Start();
    // Puts the fighter into the saved team. Without this, both heroes would count alike and
    // nothing would be saved for him.
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::BattlHeroKey + std::string("0"), kFighter);
    // For level 20 the fighter needs a promotion first, and the notes are kept for him, so nobody
    // is proposed although the other hero could learn. For level 10 the fighter is done and the
    // other one may have them.
    EXPECT_FALSE(FindPupil(2 * kHighestOfCommon));
    ASSERT_TRUE(FindPupil(kHighestOfCommon)) << "the other hero can reach this level";
    EXPECT_EQ(FindPupil(kHighestOfCommon)->heroId, kOther);
    Go(TaskKindId::TeachHeroes, {2, 2 * kHighestOfCommon});
    WaitForWindow(UIName::UI_HeroList);
    Finger::Follow(*this);
    // The hand was followed to its end, and still no note went to the other hero.
    EXPECT_EQ(Model<HeroModel>()->GetOwnHeroDataForId(kOther)->level, 1);
}

// Plot 14 holds the lowest building of the city at level 1, so a search for the smallest level
// alone would choose it. The ship of level 10 is too small for it, and the way has to name another
// building that is still below the ship.
TEST_F(GuidanceTest, ATaskToGrowStrongDoesNotLeadToTheMonumentBeforeTheShipIsLargeEnough) {
    constexpr int kPlot = 14, kShip = 10;
    GiveFullCity();
    GiveShipLevel(kShip);
    GiveBuilding(kPlot, BuildType::Bunker, /*level=*/1);
    Start();
    const auto buildings = Model<BuildingInfoModel>();
    EXPECT_NE(buildings->GetMinLevelBuild(), kPlot);
    EXPECT_LT(buildings->GetBuildingDataForBlockId(buildings->GetMinLevelBuild())->GetLevel(), kShip);
}

TEST_F(GuidanceTest, TheTipOnTheMainScreenLeadsToTheFirstMine) {
    Start();
    Tap("taskTipsGo");
    EXPECT_EQ(OvrenTaskManager::TaskId(), 1001);
    EXPECT_EQ(Finger::Follow(*this), "plot Build_btn finishNowBtn") << "that is free";
    // Counts mines under construction and finished ones together, so it does not matter how far
    // the work is when the run ends.
    EXPECT_EQ(Model<BuildingInfoModel>()->GetCreatingCountForBuildType(21) +
                  Model<BuildingInfoModel>()->GetBuildCountForBuildType(BuildType::MineralFactory),
              1);
}

// The player has no barracks, so the way to train begins with building them, and it has to come
// back from the map for that.
TEST_F(GuidanceTest, WhatIsMissingIsBuiltFirstAndFromTheMapToo) {
    Start();
    GoToMap();
    Go(TaskKindId::TrainAny, {10});
    EXPECT_EQ(Finger::Follow(*this), "plot Build_btn finishNowBtn") << "that is free";
    EXPECT_EQ(Model<BuildingInfoModel>()->GetBuildCountForBuildType(BuildType::Assault), 1);
}

TEST_F(GuidanceTest, TablesWithoutATaskToBuildLeadToTheListOfBuildings) {
    Start();
    SetTableSource([](const std::string& name) {
        auto rows = ReadOwnTable(name);
        // Gives row 1101 the id 9101. The five replaced characters are the line break and the four
        // digits, so the tab after them and the rest of the table stay as they are.
        if (name == "TaskTypeNew") rows->replace(rows->find("\n1101\t"), 5, "\n9101");
        return rows;
    });
    ++tableEdition;
    Go(TaskKindId::TrainAny, {10});
    // Compared with the test before, the last tap is missing: the way ends at the list and nothing
    // is finished for the player.
    EXPECT_EQ(Finger::Follow(*this), "plot Build_btn");
}

// The first run starts a training. The second finds the barracks at work and opens the speed-up by
// itself, so there is no tap to report and the window is the result.
TEST_F(GuidanceTest, ABusyBuildingLeadsOnToItsSpeedUp) {
    StartInFullCity();
    Go(TaskKindId::TrainAny, {10});
    Finger::Follow(*this);
    BackToMainScreen();
    Go(TaskKindId::TrainAny, {10});
    EXPECT_EQ(Finger::Follow(*this), "");
    EXPECT_EQ(TopWindow(), UIName::UI_QuickUseSpeedUp);
}

TEST_F(GuidanceTest, IfAllBuildersAreBusyTheHandPointsAtTheFreeFinish) {
    constexpr int kMines[] = {101, 102}, kPost = 6;
    GiveRiches();
    GiveShipLevel(10);
    for (const int mine : kMines) GiveBuilding(mine, BuildType::MineralFactory, 8);
    GiveBuilding(kPost, BuildType::Monastery);
    // Hires a builder for 864'000 seconds, ten days from now, so that both mines can be under way
    // at once.
    Change([](server::Player& player) {
        const auto now = static_cast<int>(player.Now());
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(
            MakeRef<Msg::Job>(Msg::Job{.expire = now + 864'000, .queue_buy_time = now}));
    });
    Start();
    for (const int mine : kMines)
        ASSERT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = mine}).errorCode, 0);
    Wait(1);
    // Holds the test to its precondition: with a builder left, the way would start new work and
    // finishNowBtn would prove nothing.
    ASSERT_EQ(FindBuildQueue(1), BuildQueue::Full);
    Go(TaskKindId::RaiseEffect, {1501, 3000});
    EXPECT_EQ(Finger::Follow(*this), "finishNowBtn");
    EXPECT_EQ(Model<BuildingInfoModel>()->GetBuildingDataForBlockId(kPost)->GetLevel(), 2);
}

// Mission 110 is beyond the player's progress. Following the hand ends at a mission whose details
// open, and the challenge shows that this one can be fought.
TEST_F(GuidanceTest, TheWayToAFarMissionBeginsAtTheOneThatCanBeFought) {
    StartInFullCity();
    Go(TaskKindId::WinMission, {110, 1});
    Finger::Follow(*this);
    WaitForWindow(UIName::UI_ExpeditionDetail);
    Tap("challengeBtn");
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
}

TEST_F(GuidanceTest, TheWayToAMissionTurnsFromAnotherLandToItsOwn) {
    StartInFullCity();
    // Moves the progress to mission 305. The player then turns two lands to the left and leaves
    // the window, so the guidance finds another land open than the one it needs.
    Push(Msg::ExpeditionList{.curExpeditionId = 305});
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(1);
    for (int lands = 0; lands < 2; ++lands) {
        Tap("ButtonLeft");
        Wait(2);
    }
    BackToMainScreen();
    Go(TaskKindId::WinMission, {305, 1});
    ASSERT_TRUE(Finger::Await(*this));
    Finger::Tap(*this);
    WaitForWindow(UIName::UI_ExpeditionDetail);
    EXPECT_EQ(Model<ChapterModel>()->BattleExpeditionId, 305);
}

TEST_F(GuidanceTest, WhatAnEventDropsInTheCityIsLookedForAtAMine) {
    StartInFullCity();
    ActivityModel::OnGetDropItem(MakeRef<Msg::ActDropData>(Msg::ActDropData{.buildVal = {1}}));
    ASSERT_TRUE(Finger::Await(*this));
    const auto mine = CityManager::FindLand(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::MineralFactory));
    // The hand points at the scene and not at a control, so its tip is compared with the mine's
    // place on the screen, with 30 units of play.
    EXPECT_LT(glm::distance(Finger::Tip(), Vector2(Camera::Main()->WorldToScreen(mine->Owner().Position()))), 30);
}

TEST_F(GuidanceTest, ATaskToMeetPeopleOpensTheEventThatWaits) {
    Start();
    // The event is sent before the player leaves for the map, so that the way has to bring him
    // back to the city to show it.
    Push(Msg::RandEventInfo{.eventId = 1, .eventType = RandomEventType::Reward});
    GoToMap();
    Go(TaskKindId::MeetPeople, {1});
    WaitForWindow(UIName::UI_EventReward);
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
}

TEST_F(GuidanceTest, TheFirstGatheringIsShownUpToTheMarchAndFromTheMapToo) {
    GiveTroops(MapSetup::kLancers, 100);
    StartInFullCity();
    GoToMap();
    Guide().StartTaskNormalGuide(1030);
    // Unlike the plain way to gather in kWays, the guide of this row begins with StarMapBtn, even
    // when the player is on the map already.
    EXPECT_EQ(Finger::Follow(*this), "StarMapBtn search find MapButton.Gather march");
    EXPECT_EQ(CountSent(RouteName::WorldMarch), 1);
    ExpectFree();
}

TEST_F(GuidanceTest, OnTheWayToTheFirstHuntTheCrewTalksAboutTheMapOnce) {
    constexpr int kFirstHunt = 3013;
    GiveTroops(MapSetup::kLancers, 100);
    StartInFullCity();
    Guide().StartTaskNormalGuide(kFirstHunt);
    WaitFor(Word("Dialogue.9023.1"));
    Tap("Skip");
    EXPECT_EQ(Finger::Follow(*this), "search find MapButton.Attack march");
    ExpectFree();
    // The second run has to come to the search without the talk, which Follow would not skip. Only
    // its beginning is compared.
    Guide().StartTaskNormalGuide(kFirstHunt);
    EXPECT_THAT(Finger::Follow(*this), testing::StartsWith("search find"));
}

// A finished main task starts its guide by itself. Later the same task is still done when the main
// screen comes back, and that must not break off the run that has begun since.
TEST_F(GuidanceTest, TheGuideOfAFinishedTaskComesOnceAndEndsNoLaterWay) {
    StartInFullCity();
    SetMainTask(1038, TaskState::Done);
    WaitFor(Word("Guide.RewardWaits"));
    Finger::Follow(*this);
    WaitForWindow(UIName::UI_Task);
    BackToMainScreen();
    Go(TaskKindId::BeatMonsters, {1, 1});  // a new main screen looks for finished tasks
    EXPECT_EQ(Finger::Follow(*this), "search find MapButton.Attack march");
}

// Of the two rows only 1038 has a guide for its end; the other has to be passed over without
// starting a run.
TEST_F(GuidanceTest, OnlyATaskWithAGuideForItsEndBeginsOne) {
    Start();
    for (const auto& [task, hasGuide] : {std::pair(1001, false), {1038, true}}) {
        Guide().StartTaskCompleteGuide(MainTaskManager::Instance()->GetDataByID(task));
        EXPECT_EQ(OvrenTaskManager::IsInGuide(), hasGuide) << task;
    }
}

TEST_F(GuidanceTest, APatchCanPointAtAButtonInsteadOfFramingIt) {
    StartInFullCity();
    // Replaces the step that draws the frame by the one that looks for a button. In kWays the same
    // kind 4012 ends at the frame, here at the button itself.
    const PatchScript patch("test", "function OvrenTaskManager:SelectAreaAction() self:FindButtonUI() end");
    Go(4012, {0});
    EXPECT_EQ(Finger::Follow(*this), "bag button");
}

TEST_F(GuidanceTest, AMessageCanStandForTheTap) {
    GiveShipLevel(4);  // brings the alliance's button
    Start();
    // Connects a message to the guide's own click, so sending it finishes the step though nothing
    // is tapped.
    OvrenEventManager::RegisterMessage(EventName::Change_RaderData, &Guide(), &OvrenTaskManager::ClickButton);
    Go(TaskKindId::JoinAlliance, {1});
    ASSERT_TRUE(Finger::Await(*this));
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
    Wait(0.2);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide()) << "that was its only step";
}

TEST_F(GuidanceTest, ARowOfABuildingsLevelBeginsItsGuideAlsoOnTheWayToAnotherBuilding) {
    GiveShipLevel(7);
    Start();
    // On the way to another building, the call with a type and a level is ignored, while the one
    // with the building's data begins the guide all the same. The order matters, since a run begun
    // by the first would hide what the second does.
    CityManager::GetInstance()->IsGoPreBuildState = true;
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(BuildType::Ship, 7);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(
        *Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Ship));
    WaitFor(Word("Dialogue.9012.1"));
    SitThrough();
    EXPECT_TRUE(Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Assembly))
        << "the finger leads to the titan's hangar";
}

// ---- The player does something else

TEST_F(GuidanceTest, AnythingElseEndsTheRun) {
    constexpr int kAllianceHall = 4011;  // leads to the building, and then to a button of the main screen
    StartInFullCity();
    // What the player does instead of following, and after how many obedient taps: with 1, he does
    // the first step properly and leaves during the second.
    struct Whim {
        int kind, taps;
        std::function<void()> act;
    };
    const Whim whims[] = {
        {kAllianceHall, 0, [&] { DragView({300, 0}); }},
        {kAllianceHall, 0, [&] { Tap("Tasks"); }},
        {kAllianceHall, 0, [&] { TapPlot(20); }},
        {kAllianceHall, 0, [&] { Press("Escape"); }},
        {kAllianceHall, 1, [&] { Tap("Tasks"); }},
        {TaskKindId::Upgrade, 0, [&] { Back(); }},
        // Slides off the button first.
        {TaskKindId::Upgrade, 0, [&] { Drag(Finger::Tip(), Finger::Tip() - Vector2(0, 300)), Back(); }},
    };
    // All whims share one game, so each has to leave it clean for the next; ExpectFree at the end
    // of the round sees to that. The number in the trace tells which whim failed.
    for (int number = 0; const auto& [kind, taps, act] : whims) {
        SCOPED_TRACE(number++);
        // The parameters name the building to upgrade and its level. They are passed for the other
        // kind as well.
        Go(kind, {17, 9});
        for (int tap = 0; tap < taps && Finger::Await(*this); ++tap) Finger::Tap(*this);
        ASSERT_TRUE(Finger::Await(*this));
        act();
        Wait(1);
        EXPECT_FALSE(OvrenTaskManager::IsInGuide());
        ExpectFree();
    }
}

TEST_F(GuidanceTest, NoSpeedUpIsOfferedForTheLastSeconds) {
    constexpr int kLancer = 10101;
    StartInFullCity();
    const int barracks = Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Assault);
    Ask<Msg::TrainTroopsResult>("TrainTroops", Msg::TrainTroops{.blockId = barracks, .troopId = kLancer, .count = 100});
    // Lets the training run until about 20 seconds are left, few enough for a message to take the
    // place of the speed-up window.
    Pass(static_cast<double>(Model<JobModel>()->GetJobOperationByBlockId(barracks)->TimeLeft() - 20));
    Go(TaskKindId::TrainAny, {10});
    WaitFor(Word("Tips.NearlyDone"));
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

// Goes on with one player from case to case, so the order matters: each call of grow() starts from
// the state that the one before has left.
TEST_F(GuidanceTest, NoRunPointsAtNothing) {
    constexpr int kStorehouse = 24;
    StartInFullCity();
    Go(TaskKindId::OpenLand, {1});
    WaitFor(Word("Tips.UnLockShipLevel", {13}));
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());

    const auto finish = [&] {
        Ask("InstantFinishBuilding", Msg::InstantFinishBuilding{.blockId = kStorehouse});
        Wait(0.5);
    };
    const auto grow = [&] {
        Go(TaskKindId::Upgrade, {BuildType::Warehouse, 9});
        return Finger::Follow(*this);
    };
    // The same request gives three answers in a row: work that can be finished at once, work that
    // takes time, and, while that is running, the speed-up window without any tap.
    EXPECT_EQ(grow(), "finishNowBtn") << "that is free";
    EXPECT_EQ(grow(), "startFinishBtn");
    EXPECT_EQ(grow(), "");
    EXPECT_EQ(TopWindow(), UIName::UI_QuickUseSpeedUp);
    finish();
    BackToMainScreen();
    EXPECT_EQ(grow(), "startFinishBtn") << "there is nothing to speed up any more";

    // With a minute left, the rest of the work is free. The run therefore finishes it without
    // asking and points at the start of the next level.
    Pass(static_cast<double>(Model<JobModel>()->GetJobOperationByBlockId(kStorehouse)->TimeLeft() - 60));
    EXPECT_EQ(grow(), "startFinishBtn") << "the run finishes the work, which is free now";

    // Half an hour fills the mine again, so that there is something to take before the upgrade can
    // be shown.
    Pass(1800);
    Go(TaskKindId::Upgrade, {BuildType::MineralFactory, 9});
    EXPECT_EQ(Finger::Follow(*this), "startFinishBtn") << "the run takes what the mine holds";
}

TEST_F(GuidanceTest, ATapThatDoesTheTaskIsTheLastOne) {
    GiveRiches();
    GiveFullCity();
    Start();
    const auto& rows = MainTaskManager::Instance()->GetAllDataDict();
    // Looks for a row of the task table that asks for soldiers of type 1, rather than relying on
    // an id.
    const auto task = std::ranges::find_if(rows, [](const auto& row) {
        return row.second->GetTaskTarget() == TaskKindId::Train && row.second->GetTaskTargetParameter()[0] == 1;
    });
    ASSERT_NE(task, rows.end());
    SetMainTask(task->first, TaskState::Running);
    const auto train = [&] {
        Guide().StartTaskNormalGuide(task->first);
        return Finger::Follow(*this);
    };
    EXPECT_EQ(train(), "train");
    BackToMainScreen();
    Pass(36'000);
    // The server now answers half a second late. The run has to notice that the task is done
    // although the news comes after the tap.
    DelayServer(0.5);
    EXPECT_EQ(train(), "") << "the run takes the soldiers whom the task asks for";
    ExpectFree();

    // Below it, the day's task takes its parameters, kind and id from its own row. That id lets
    // the guide know which task it is helping with, so the second call takes the soldiers and
    // points at nothing more.
    GiveShipLevel(11);  // larger ships are asked for more soldiers a day than the barracks train at once
    Pass(36'000);       // to the next day
    const auto& today = Model<TaskModel>()->GetDailyTaskDatas();
    const auto ofToday = std::ranges::find(today, int{TaskKindId::TrainAny},
                                           [](const auto& task) { return task->dailyTask->GetTaskType(); });
    ASSERT_NE(ofToday, today.end());
    const auto row = (*ofToday)->dailyTask;
    const auto trainToday = [&] {
        Guide().StarGuideTask(row->GetParameter(), row->GetTaskType(), row->GetID());
        return Finger::Follow(*this);
    };
    EXPECT_EQ(trainToday(), "train");
    Pass(36'000);
    EXPECT_EQ(trainToday(), "");
}

TEST_F(GuidanceTest, ATapCountsAsSoonAsTheHandPointsAtABuilding) {
    constexpr int kAllianceHall = 4011;
    StartInFullCity();
    Go(kAllianceHall, {0});
    // Finger::Await would wait 2.5 seconds more for the hand to rest. This taps as soon as it
    // appears, and Follow then has just the second step left.
    WaitUntil(&Finger::IsShown, "the hand");
    Finger::Tap(*this);
    EXPECT_EQ(Finger::Follow(*this), "AllianceBtn");
}

// The window of the task has closed by then, and something else lies under the finger.
TEST_F(GuidanceTest, ASecondTapOnGoIsStillMeantForIt) {
    Start();
    // Each attempt runs in a copy of the game, so eight combinations can start from the same state
    // and one does not spoil the next. Just the string of taps comes back.
    const auto tapTwice = [&](const char* go, double pause) {
        return InACopy(*this, [&] {
            Tap(go);
            // The place is kept because the button may be gone by the second tap, which has to hit
            // the same point and not the same control.
            const Vector2 place = Input::Current().PointerPosition();
            Wait(pause);
            Tap(place);
            return Finger::Follow(*this);
        });
    };
    for (const char* go : {"taskTipsGo", "Go"}) {
        // The first button is on the main screen, the second in the window of tasks, so that
        // window has to be opened first.
        if (go == std::string("Go")) Tap("Tasks");
        Wait(1);
        for (const double pause : {0.1, 0.3, 0.45, 0.7})
            EXPECT_EQ(tapTwice(go, pause), "plot Build_btn finishNowBtn") << go << " again after " << pause << " s";
    }
}

TEST_F(GuidanceTest, ASecondTapOnTheBuildingEndsNothing) {
    constexpr int kAllianceHall = 4011;
    StartInFullCity();
    Go(kAllianceHall, {0});
    Finger::Await(*this);
    // Kept before the first tap, because afterwards the hand points elsewhere. The second tap
    // comes when the hand already rests at the next step.
    const Vector2 building = Finger::Tip();
    Tap(building);
    Finger::Await(*this);
    Tap(building);
    EXPECT_EQ(Finger::Follow(*this), "AllianceBtn");
}

TEST_F(GuidanceTest, ButtonsThatAStepHasHiddenComeBack) {
    StartInFullCity();
    Go(9605, {1});
    ASSERT_TRUE(Finger::Await(*this));
    EXPECT_FALSE(Sees("bag button"));
    // Breaks the run off by moving the view. ExpectFree then taps the very button that was hidden.
    DragView({300, 0});
    ExpectFree();
}

TEST_F(GuidanceTest, AButtonKeepsItsOtherListeners) {
    StartInFullCity();
    Go(4001, {1});
    ASSERT_TRUE(Finger::Await(*this));
    const auto back = TopBar::Current()->BackBtn();
    int heard = 0;
    back->onClick.Add([&] { ++heard; });
    Finger::Follow(*this);
    back->Click();
    // Once through the guided tap and once through the direct click: the run has neither replaced
    // the listeners nor left its own to swallow the click.
    EXPECT_EQ(heard, 2);
    // The listener refers to a local variable, so it must be gone before the test ends.
    back->onClick.Clear();
}

// ---- Locked runs

TEST_F(GuidanceTest, TheRaidCannotBeLeftAndGivesEverythingBack) {
    StartInFullCity();
    ASSERT_TRUE(Guide().StartGuide({0}, kRaidGuide, 0));
    // Once the raid has begun, it must not be offered a second time.
    EXPECT_FALSE(Guide().CheckOnceGuide({0}, kRaidGuide, 0));
    WaitUntil([] { return bool(SceneObject::Find("NPC_mod_ChaosR3")); }, "the raiders");
    // Neither the key nor StopTask may end a locked run; the game must still be on the map
    // afterwards.
    Press("Escape");
    Guide().StopTask();
    Wait(0.6);
    EXPECT_EQ(AppState::GetGameMode(), GameMode::World);
    Tap("Skip");
    WaitUntil([] { return bool(SceneObject::Find("ef_Mod_Shield_Electromagetic_open")); }, "the shield");
    SitThrough();
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
    ExpectFree();
    // The last message of this type names just the raid, so the server learns that this guide has
    // been seen.
    EXPECT_EQ(Sent<Msg::FinishGuidType>(RouteName::FinishGuideType).back()->guidType, std::vector{kRaidGuide});
}

TEST_F(GuidanceTest, APlayerWhoTurnsBackBeforeTheRaidIsLeftInPeace) {
    StartInFullCity();
    ASSERT_TRUE(Guide().StartGuide({0}, kRaidGuide, 0));
    WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
    // Changes the scene by a direct call, since the screen of a locked run takes no taps for it.
    // The run has to give up its stage instead of playing it in the city.
    OvrenTaskManager::GetCity()->ChangeCityScene();
    SitThrough();
    EXPECT_EQ(AppState::GetGameMode(), GameMode::City);
    ExpectFree();
    EXPECT_FALSE(SceneObject::Find("AttackEffectMask"));
}

TEST_F(GuidanceTest, AllStagedGuidesRunThrough) {
    StartInFullCity();
    // One after another in the same game, so that something left over by one guide also shows in
    // the next. The two objects belong to the stages and have to be gone with them.
    for (const int kind : {9608, 9602, 9603, 9604, 9606, 9104, 4007, 9605}) {
        SCOPED_TRACE(kind);
        Go(kind, {0});
        SitThrough();
        EXPECT_FALSE(SceneObject::Find("GateFight"));
        EXPECT_FALSE(SceneObject::Find("Salute"));
        ExpectFree();
    }
}

TEST_F(GuidanceTest, OnlyOneKindOfFilmIsWaitedFor) {
    Start();
    Go(4006, {0});
    // After four seconds the first film still holds the run. It goes on only once the film is
    // closed; during the second one the run is over while the film still covers the screen.
    Wait(4);
    EXPECT_TRUE(OvrenTaskManager::IsInGuide());
    Tap("closeFilm");
    Wait(5);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    EXPECT_FALSE(UIManager::CurrentUI()) << "the second one still plays";
}

TEST_F(GuidanceTest, ABuildingThatIsOpenedOnTheWayShowsItselfAndTheWayGoesOn) {
    GiveShipLevel(2);
    Start();
    Go(TaskKindId::ResearchAny, {1});
    ASSERT_TRUE(Finger::Await(*this));
    Finger::Tap(*this);
    const auto laboratory = CityManager::FindBuilding(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library));
    // Waits for the beginning and then for the end. Waiting just for the end would pass at once,
    // before the building has begun to awake.
    for (const bool isWaking : {true, false})
        WaitUntil([&] { return laboratory->IsWaking() == isWaking; }, "the building to awake");
    EXPECT_EQ(Finger::Follow(*this), "TechRecommendInfos finishNow");
    ExpectFree();
}

TEST_F(GuidanceTest, FromTheSecondChapterOnTheHandHelpsInAWindowOnlyThoseWhoHesitate) {
    GiveRiches();
    GiveShipLevel(3);
    Start();
    // Finger::IsShown is true for a hidden hand as well, since the run still has its target. Only
    // the scale tells whether the player sees it.
    const auto isSeen = [] { return UIManager::GetGuideManager()->GetGuideTextDesc()->Owner().LocalScale().x > 0; };
    Go(TaskKindId::Build, {BuildType::Assault, 1});
    ASSERT_TRUE(Finger::Await(*this));
    EXPECT_TRUE(isSeen());
    Finger::Tap(*this);
    WaitForWindow(UIName::UI_ChooseBuilding_win);
    ASSERT_TRUE(Finger::Await(*this));
    EXPECT_FALSE(isSeen());
    // The tap hits no control, so it does not count as leaving the way. It shows that the player
    // hesitates, and the hand becomes visible.
    Tap(Vector2(900, 526));  // beside the window's title
    Wait(3);
    EXPECT_TRUE(OvrenTaskManager::IsInGuide());
    EXPECT_TRUE(isSeen());
}

TEST_F(GuidanceTest, AnOfferWaitsUntilTheTitansGuideIsOver) {
    // A row holds the type and the level in one number: 1205 would be type 12 at level 5. The
    // hangar is left out, so that the titan is still to be woken.
    for (const auto& [block, row] : FullCity::kBuildings)
        if (row / 100 != BuildType::Assembly) GiveBuilding(block, row / 100, row % 100);
    GiveShipLevel(7);
    Start();
    // Queued before the guide begins, so the offer could come at any time. It may appear only
    // after the hero's window is closed.
    AutomaticPopupManager::Instance()->AddPopup(AutomaticPopupManager::PopupLayer::MonthCard,
                                                UIName::UI_MonthlyCard_win);
    Go(TaskKindId::FindTitanGear, {1, 1, 1});
    ASSERT_TRUE(Finger::Await(*this));
    Finger::Tap(*this);
    WaitUntil([this] { return Sees("closeFilm"); }, "the way out of the titan's film");
    Tap("closeFilm");
    WaitForWindow(UIName::UI_GetHeroShow);
    EXPECT_TRUE(Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Assembly));
    Back();
    WaitForWindow(UIName::UI_MonthlyCard_win);
}

TEST_F(GuidanceTest, WhatTheShipHasNotOpenedYetIsNamedInsteadOfPointedAt) {
    Start();
    // Each kind with the level of the ship that opens it. The message has to name that level, and
    // the run has to end without a hand.
    for (const auto& [kind, ship] : {std::pair<int, int>{TaskKindId::Recruit, 3},
                                     {TaskKindId::HoldOffices, 3},
                                     {TaskKindId::Explore, 3},
                                     {TaskKindId::FindTitanGear, 7},
                                     {TaskKindId::ResearchAny, 2}}) {
        SCOPED_TRACE(kind);
        // Three parameters suit the kind that needs the most; the others get more than they use.
        Go(kind, {1, 1, 1});
        WaitFor(Word("Tips.UnlockLV", {ship}));
        ExpectFree();
    }
}

TEST_F(GuidanceTest, TheWayToAnyResearchLeadsToWhatTheLaboratoryStillCanDo) {
    constexpr int kPlot = 4, kLevel = 3;
    GiveRiches();
    GiveShipLevel(5);
    GiveBuilding(kPlot, BuildType::Library, kLevel);
    Start();
    const auto research = [&] {
        Go(TaskKindId::ResearchAny, {3});
        return Finger::Follow(*this);
    };
    const auto finishGroups = [&](int last) {
        Change([=](server::Player& player) {
            for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict()) {
                // Counts the steps of a research that this laboratory allows. With steps at levels
                // 1, 2 and 4 and a laboratory of level 3, that is 2, and the research is then set
                // to level 2, as far as it can go now.
                const auto known = std::ranges::count_if(tech->GetTechLockLevel(), [](int at) { return at <= kLevel; });
                if (known > 0 && tech->GetType() <= last)
                    player.Get<Msg::TechnologyInfo>().TechnologyLvls.Set(id, static_cast<int>(known));
            }
        });
        Wait(1);
    };
    finishGroups(1);
    EXPECT_EQ(research(), "TechRecommendInfos finishNow");
    // Ten hours let the research that the hand has just started come to its end, so that the
    // laboratory is free again.
    Pass(36'000);

    finishGroups(2);
    EXPECT_EQ(research(), "finishNowBtn") << "only its next level helps, which is free";
    BackToMainScreen();
    EXPECT_EQ(research(), "TechRecommendInfos startFinishBtn");
}

TEST_F(GuidanceTest, AResearchLeadsToTheRowOfWhatItNeedsAndAnUpgradeStraightToTheOtherBuilding) {
    constexpr int kLaboratoryPlot = 4, kArchives = 105;
    GiveRiches();
    GiveShipLevel(9);
    GiveBuilding(kLaboratoryPlot, BuildType::Library, 4);
    Start();
    Go(TaskKindId::Research, {kArchives, 1});
    // What the research lacks is a higher laboratory, so the last tap is the row that says so. An
    // upgrade of the ship, below, goes straight to the other building and tells so in a message
    // instead.
    EXPECT_EQ(Finger::Follow(*this), "ico ico TechBuildInfoRecommend");
    WaitFor("Level 4 → 5");
    BackToMainScreen();
    Go(TaskKindId::Upgrade, {BuildType::Ship, 10});
    WaitFor("First the Rampart to level 2, then the Main Ship");
    EXPECT_EQ(Finger::Follow(*this), "finishNowBtn");
    EXPECT_EQ(Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Bridge)->GetLevel(), 2);
}

TEST_F(GuidanceTest, WhatHasToComeFirstAndIsNotOpenYetIsPointedAt) {
    GiveRiches();
    GiveShipLevel(4);
    GiveBuilding(2, BuildType::Bridge, 4);
    Start();
    Go(TaskKindId::Upgrade, {BuildType::Ship, 5});
    // The ship needs the laboratory, whose plot is not open yet. The first tap opens it, and the
    // second belongs to the work that is then free.
    EXPECT_EQ(Finger::Follow(*this), "plot finishNowBtn");
    EXPECT_TRUE(Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Library));
    ExpectFree();
}

TEST_F(GuidanceTest, AResearchInAFieldThatTheLaboratoryDoesNotKnowYetLeadsToItsNextLevel) {
    constexpr int kLaboratoryPlot = 4, kSecondBanner = 205;
    GiveRiches();
    GiveShipLevel(5);
    GiveBuilding(kLaboratoryPlot, BuildType::Library, 2);
    Start();
    Go(TaskKindId::Research, {kSecondBanner, 1});
    EXPECT_EQ(Finger::Follow(*this), "finishNowBtn");
    // One request, and it is for the laboratory: the research itself cannot be started at level 2.
    EXPECT_EQ(CountSent(RouteName::UpgradeBuilding), 1);
}

TEST_F(GuidanceTest, AButtonThatTheKingdomHoldsBackIsNotPointedAt) {
    constexpr int kByMilestone = 4;
    GiveRiches();
    Start();
    // Limits the ship to level 1. The window still opens, so the player can read why, but the
    // button that the limit blocks gets no hand.
    Push(Msg::ShipLvLimitInfo{.limitLevel = 1, .limitType = kByMilestone, .needLevel = 1});
    Go(TaskKindId::Upgrade, {BuildType::Ship, 2});
    EXPECT_EQ(Finger::Follow(*this), "");
    EXPECT_EQ(TopWindow(), UIName::UI_BuildingLevelUp);
    EXPECT_FALSE(Finger::IsShown());
}

TEST_F(GuidanceTest, AWayThatBeginsBetweenTwoScenesWaitsForTheSecond) {
    StartInFullCity();
    Tap("StarMapBtn");
    // Waits for the moment between the scenes, when neither the city nor the map can show a step
    // yet.
    WaitUntil([] { return AppState::GetGameMode() == GameMode::SwitchLoading; }, "the way there");
    Go(TaskKindId::BeatMonsters, {1, 1});
    EXPECT_EQ(Finger::Follow(*this), "search find MapButton.Attack march");
}

TEST_F(GuidanceTest, AMemberIsLedToWhatHeCanDoForHisAllies) {
    StartInFullCity();
    Tap("AllianceBtn");
    Tap("Show alliances");
    Tap("Join");
    WaitForWindow(UIName::UI_Alliance);
    // The same two kinds end at AllianceBtn in kWays, where the player has no alliance. As a
    // member he is led one step further.
    for (const auto& [kind, taps] :
         {std::pair(TaskKindId::HelpAllies, "AllianceBtn toHelp"), {TaskKindId::Donate, "AllianceBtn toTechnology"}}) {
        BackToMainScreen();
        Go(kind, {1});
        EXPECT_EQ(Finger::Follow(*this), taps);
    }
}

TEST_F(GuidanceTest, ATaskToFillOneMoreOfficeLeadsToAFreeSeat) {
    HallPlayer hall(*this);
    hall.Give();
    Start();
    hall.OpenOffices();
    // Fills the offices by hand as long as a free seat can be seen, two taps for each.
    while (Sees("emptyGo"))
        for (const char* element : {"emptyGo", "appoint"}) hall.Tap(element);
    BackToMainScreen();  // one that was out of view is left
    Go(TaskKindId::HoldOffices, {2});
    EXPECT_EQ(Finger::Follow(*this), "emptyGo appoint emptyGo appoint");
}

TEST_F(GuidanceTest, ATaskToExploreLeadsPastTheRewardsUntilTheHeroesSetOut) {
    HallPlayer(*this).Give();
    Start();
    Go(TaskKindId::Explore, {3});
    EXPECT_EQ(Finger::Follow(*this), "CheckBtn autoTeam ArchaeologyButton");
    EXPECT_EQ(CountSent(RouteName::StartArchaeologys), 1);

    BackToMainScreen();
    Change([](server::Player& player) {
        // Sends all explorations out for an hour on the server, so there is no team left to choose
        // and no reward to take.
        for (const auto& task : player.Get<Msg::ArchaeologysTaskList>().Tasks) {
            task->State = ArchaeologysTaskState::progressing;
            task->EndTime = static_cast<int32_t>(player.Now()) + 3600;
        }
    });
    Go(TaskKindId::Explore, {3});
    EXPECT_EQ(Finger::Follow(*this), "") << "all are under way";

    constexpr int kExplore = 3041, kHoldOffices = 3042;
    Msg::StoryTasks story{.Chapter = 2};  // later, idle builders would get work first
    for (const int id : {kExplore, kHoldOffices})
        story.Tasks.push_back(MakeRef(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    Settle();
    // The exploration comes first in the list but is only a matter of waiting, so the tip names
    // the second task.
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips()->taskId, kHoldOffices) << "meanwhile the next task is shown";
}

// The button that chooses the heroes is still there when the hand points at the one that sends them.
TEST_F(GuidanceTest, ASecondTapOnTheButtonOfTheStepBeforeEndsNothing) {
    HallPlayer(*this).Give();
    Start();
    Go(TaskKindId::Explore, {3});
    while (Finger::Await(*this) && Finger::Target() != "autoTeam") Finger::Tap(*this);
    // The place of the button is kept, because after the first tap the hand already points at the
    // next one.
    const Vector2 choose = Finger::Tip();
    Tap(choose);
    Finger::Await(*this);
    Tap(choose);
    EXPECT_EQ(Finger::Follow(*this), "ArchaeologyButton");
}

TEST_F(GuidanceTest, IfThePlayerHasNoTeamForAnyExplorationTheHandLeadsToOthers) {
    constexpr int kForStrongHeroes = 12;
    HallPlayer(*this).Give();
    Start();
    // Leaves a single exploration, one for which these heroes are not enough. The changed list is
    // then pushed, so that the client sees it before the way begins.
    Change([](server::Player& player) {
        auto& list = player.Get<Msg::ArchaeologysTaskList>();
        list.Tasks.resize(1);
        list.Tasks[0]->TaskId = kForStrongHeroes;
    });
    Push(OnServer<Msg::ArchaeologysTaskList>());
    Settle();
    Go(TaskKindId::Explore, {3});
    // The added first tap, reset, exchanges the explorations; after it the way is the usual one.
    EXPECT_EQ(Finger::Follow(*this), "reset CheckBtn autoTeam ArchaeologyButton");
}

TEST_F(GuidanceTest, ATaskToBeatStrongHusksLeadsToHusksThatThePlayerMayAttack) {
    StartInFullCity();
    for (const int beaten : {0, 20}) {
        Change([=](server::Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = beaten; });
        GiveTroops(MapSetup::kLancers, 100);  // the others are away after the first hunt
        Go(TaskKindId::BeatMonsters, {8, 5});
        EXPECT_EQ(Finger::Follow(*this), "search find MapButton.Attack march");
        // A player who has beaten none may attack only the lowest level, so the search asks for 1.
        // After level 20 it asks for 8, just what the task needs.
        EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->level, beaten == 0 ? 1 : 8);
        Wait(1);
        BackToMainScreen();
    }
}

// The search itself would propose the strongest colossus that the player may attack.
TEST_F(GuidanceTest, ATaskToBeatColossiLeadsToTheWeakestThatCounts) {
    StartInFullCity();
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 30; });
    Push(Msg::MonsterLvInfo{.monsterMaxLv = 30, .bossMaxLv = 10});
    Go(TaskKindId::BeatBosses, {8, 1});
    EXPECT_EQ(Finger::Follow(*this), "search find");
    // The player could attack colossi up to level 10. The search has to ask for 8, which is the
    // weakest that the task counts.
    EXPECT_EQ(Sent<Msg::QuicklyFind>(RouteName::QuicklyFind).back()->level, 8);
}

TEST_F(GuidanceTest, AStepThatIsAboutToBeginWaitsForTheNextScene) {
    StartInFullCity();
    // Fetched beforehand, so that the click follows Go without any time in between and the scene
    // changes just as the first step is to begin.
    const auto toMap = Find("StarMapBtn")->GetComponent<Button>();
    Go(TaskKindId::BeatMonsters, {1, 1});
    toMap->Click();
    EXPECT_EQ(Finger::Follow(*this), "search find MapButton.Attack march");
}

TEST_F(GuidanceTest, WhatTheTutorialDoesNotLetBeShownComesAfterIt) {
    StartInFullCity();
    const auto setTutorial = [this](int step) {
        Change([=](server::Player& player) { player.Get<Msg::PlayerInfo>().fteStep = step; });
    };
    setTutorial(101);
    SetMainTask(1038, TaskState::Done);
    Wait(1);
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    setTutorial(-1);
    // The state has to change to done once more, now that the tutorial is over; a task that is
    // done already would start nothing.
    SetMainTask(1038, TaskState::Running);
    SetMainTask(1038, TaskState::Done);
    WaitFor(Word("Guide.RewardWaits"));
}

TEST_F(GuidanceTest, ALockedRunThatEndsByItselfUnlocks) {
    StartInFullCity();
    ExpectError("unknown kind 123456");
    // No row; nothing to point at; its last step; a step that it does not know.
    for (const auto& [kind, parameter] : {std::pair(77777, 0), {4009, 6}, {1902, 1}, {4010, 0}}) {
        SCOPED_TRACE(kind);
        // Begins a locked run first and waits until it has cleared the screen. The next run takes
        // its place, and since it ends early, the lock has to be lifted on this path as well.
        Go(9602, {0});
        WaitUntil([] { return !UIManager::GetTopRoot()->IsActive(); }, "the screen is cleared");
        Go(kind, {parameter});
        Wait(4);
        if (kind == 4009) EXPECT_NE(LastLog().find("of the guidance 4009 finds no target"), std::string::npos);
        ExpectFree();
    }
}

TEST_F(GuidanceTest, ALockedRunLetsAToggleBeTurnedOn) {
    Start();
    TopBar::Current()->UseResitem({0});
    WaitForWindow(UIName::UI_UseResItem_win);
    Go(4009, {2});
    EXPECT_EQ(Finger::Follow(*this), "R2");
    // Reads the toggle itself, since the name of the tap alone would not show that the locked
    // screen let it through.
    EXPECT_TRUE(Find("R2")->GetComponent<Toggle>()->IsOn());
    ExpectFree();
}

TEST_F(GuidanceTest, ALockedRunLetsAPlotBeTapped) {
    GiveShipLevel(7);
    Start();
    ASSERT_TRUE(Guide().StartGuide({0}, 705, 0));
    SitThrough();
    EXPECT_TRUE(Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Assembly));
    ExpectFree();
}

TEST_F(GuidanceTest, TheStoryLeadsToTheHangarInWhichTheTitanSleeps) {
    constexpr int kWakeTheTitan = 3004;
    GiveShipLevel(7);
    Start();
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWakeTheTitan, .State = TaskState::Running})},
                         .Chapter = 2});
    Wait(1);
    Tap("taskTipsGo");
    ASSERT_TRUE(Finger::Await(*this));
    Finger::Tap(*this);
    WaitUntil([] { return Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Assembly); }, "the titan");
}

TEST_F(GuidanceTest, AGuideWhoseRelativeHasBeenSeenOnlyCountsAsSeen) {
    Start();
    Model<PlayerInfoModel>()->AddGuideTypeData(702);
    // The guide 705 is related to 702. It does not start, but it is recorded as seen, so it is not
    // tried again.
    EXPECT_FALSE(Guide().StartGuide({0}, 705, 0));
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
    EXPECT_TRUE(Model<PlayerInfoModel>()->IsHaveGuide(705));
}

TEST_F(GuidanceTest, ALockedRunSurvivesTheLossOfTheLine) {
    StartInFullCity();
    Go(9602, {0});
    // Gives the staged scene time to reach its talk, so that the line is cut in the middle of the
    // run.
    Wait(10);
    WaitForWindow(UIName::UI_ExpeditionPlot);
    CutConnection();
    WaitUntilOnline();
    SitThrough();
    ExpectFree();
}

TEST_F(GuidanceTest, ALockedRunGoesOnWhenItsTalkIsClosedFromOutside) {
    StartInFullCity();
    Go(9602, {0});
    Wait(10);
    WaitForWindow(UIName::UI_ExpeditionPlot);
    // Closes the talk without the skip button. The run waits for its end and has to notice this
    // way of closing, too, or it would stay locked.
    UIManager::CloseAllUi();
    SitThrough();
    ExpectFree();
}

TEST_F(GuidanceTest, TheBackKeySkipsATalkSoThatWhatWaitsForItGoesOn) {
    GiveShipLevel(11);
    Start();
    // Grows the ship while the game is running, so that the change itself starts the talk. The
    // window about the new level waits behind it and has to come once Back has skipped the talk.
    GiveShipLevel(12);
    WaitFor(Word("Dialogue.903.1"));  // of the land that has opened; the main screen is gone meanwhile
    Back();
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    ExpectFree();
}

TEST_F(GuidanceTest, TheResearchOfAnotherMarchIsReachedFromTheMap) {
    StartInFullCity();
    OvrenTaskManager::GetCity()->ChangeWorldMap();
    Guide().GuideForMarchQueue(101);  // too early: the scene changes
    EXPECT_FALSE(OvrenTaskManager::CanNotShowCity());
    WaitUntil([] { return AppState::GetGameMode() == GameMode::World; }, "the map");
    Wait(2);
    // The same call as before, now with the scene in place. The first one must have left no lock,
    // and this one is followed to its window before the player is free again.
    Guide().GuideForMarchQueue(101);
    EXPECT_TRUE(OvrenTaskManager::CanNotShowCity());
    WaitForWindow(UIName::UI_TechResearch_win);
    ExpectFree();
}

}  // namespace
