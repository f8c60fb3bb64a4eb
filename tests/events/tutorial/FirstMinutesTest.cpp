// A new player who only touches where the hand points.
#include "app/App.h"
#include "app/SceneName.h"
#include "battle/opening/VideoBattle.h"
#include "city/screen/TopBar.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Scenes.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/opening/OpeningAnimationManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "hero/roster/HeroModel.h"
#include "platform/OvrenHelpShiftManager.h"
#include "tests/events/tutorial/TutorialTest.h"

namespace {

// Plays the tutorial from a fresh launch through `pupil`, who follows the hand, and then compares
// what the server has stored with what one undisturbed run would leave. Each test adds one kind of
// trouble: the game is closed, the connection cut, the server slowed, or something else is
// touched. A test ends either with `IsOver`, when the tutorial is finished, or with
// `HasLearntAll`, when the guidance after it has ended too. `ExpectAllDone` needs a running game
// and an answering server, so it comes last, after any restart or cut.
class FirstMinutesTest : public TutorialTest {
protected:
    static bool IsOver() { return UIManager::Instance() && !Model<PlayerInfoModel>()->GetFTE(); }

    // Few frames also make the run cheap. One test plays it at the usual rate.
    void LaunchOnSlowDevice() {
        // Has to be set before the launch, so that the opening already runs at 0.1 s a frame, ten
        // frames to a second.
        frameTime = 0.1f;
        LaunchAsNewPlayer();
    }

    // Plays the tutorial and calls `trouble` once at the beginning of each step.
    void PlayWithTrouble(const std::function<void()>& trouble, const std::function<bool()>& isOver) {
        // Holds the steps that have had their trouble. Trouble can throw the player back, and
        // without this set a step that is played again would be disturbed again, perhaps without
        // end.
        std::set<int> troubled;
        LaunchOnSlowDevice();
        pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
        while (!isOver()) {
            // Noted before the trouble, because a restart in it may change the current step.
            troubled.insert(Pupil::Step());
            trouble();
            // If trouble at step 104 leads back to 103, both are already in the set and are simply
            // played; the first one to count again is 105. Asking `isOver` here as well ends the
            // wait after the last step, when no further one comes.
            pupil.FollowUntil([&] { return isOver() || (Pupil::Step() > 0 && !troubled.contains(Pupil::Step())); },
                              "a further step");
        }
    }

    // Each thing once, whatever has happened on the way.
    void ExpectAllDone() {
        std::map<int, int> counts;
        const auto city = OnServer<Msg::BuildingList>();
        for (const auto& plot : city.buildings) ++counts[plot->buildLevelId];
        // A building that is missing reads as 0 and one that was built twice as 2, so both fail.
        for (const int built : {102, 2101}) EXPECT_EQ(counts[built], 1) << built;
        EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kIlka));
        EXPECT_EQ(OnServer<Msg::PlayerInfo>().fteStep, -1);
        EXPECT_GE(OnServer<Msg::ResourceInfo>().money, 300) << "nothing has cost crystals";
    }

    // The step number stays at the last step after the hand has gone, so `IsLed` has to be asked
    // as well. While the game is starting there may be no guide manager yet.
    static bool HasLearntAll() {
        const auto guides = UIManager::GetGuideManager();
        return guides && !Pupil::IsLed() && guides->CurFteStep == StepThatSays("WhatNext");
    }
};

TEST_F(FirstMinutesTest, FromTheFirstFrameToAFreeGame) {
    LaunchAsNewPlayer();
    // Waiting for the bar, too, is what allows `isBarSeen` to use `TopBar::Current()` without a
    // check.
    pupil.FollowUntil([] { return bool(TopBar::Current()) && Pupil::Step() == 102; }, "the first night");
    const auto isBarSeen = [] { return TopBar::Current()->GetComponent<CanvasGroup>()->Alpha() > 0; };
    EXPECT_FALSE(SceneObject::Find("Sun") || isBarSeen());
    pupil.FinishTutorial();
    EXPECT_TRUE(SceneObject::Find("Sun") && isBarSeen()) << "after the battle, the sun shines again";
    ExpectAllDone();
    EXPECT_EQ(CountSent(RouteName::InstantFinishBuilding), 1);
    EXPECT_EQ(CountSent(RouteName::SaveFrontFteStep), 2);

    pupil.FollowUntil(&HasLearntAll, "his own game");
    EXPECT_EQ(OnServer<Msg::ExpeditionList>().curExpeditionId, 103);
    // Guides can stop the clock, so a guide that has ended must have set it going again.
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_EQ(TopWindow(), UIName::UI_City) << "the player decides when the story begins";

    Restart();
    EXPECT_FALSE(Pupil::IsLed());
    Tap("taskTipsGo");
    for (const char* button : {"Skip", "TouchObj", "goBtn"}) Tap(button);
    WaitForHand();
    EXPECT_TRUE(OvrenTaskManager::IsInGuide()) << "the first task leads the player on";
}

TEST_F(FirstMinutesTest, TheFilmWaitsUntilThePlayerHasReadTheHelp) {
    LaunchAsNewPlayer();
    WaitFor("Support");
    OvrenHelpShiftManager::ShowConversation();
    WaitUntil([] { return Scenes::Current().ActiveName() == "OpeningAnimation"; }, "the opening");
    // The scene is loaded by now; these two seconds give the opening the chance to begin too
    // early.
    Wait(2);
    EXPECT_FALSE(Model<PlayerInfoModel>()->InOpeningFtue) << "the opening has not begun yet";
    Tap("LeaveSupport");
    WaitFor("Skip film");
}

TEST_F(FirstMinutesTest, TheWayToTheSecondMissionIsShownAlsoAfterARestart) {
    LaunchOnSlowDevice();
    pupil.FinishTutorial();
    // Read from the server, so the victory is stored there, not just shown, before the game is
    // closed.
    pupil.FollowUntil([this] { return OnServer<Msg::ExpeditionList>().curExpeditionId == 102; }, "the first victory");
    Settle();
    Quit();
    LaunchAsNewPlayer();
    ReachCity();
    Tap("Missions");
    pupil.FollowUntilStep(StepThatSays("NextMission"));
    pupil.FollowUntil(&HasLearntAll, "his own game");
}

// After every second time the player goes on with another device, which knows nothing of the first one's settings.
TEST_F(FirstMinutesTest, TheGameIsKilledAtEachStep) {
    PlayWithTrouble(
        [this, isOther = false]() mutable {
            Settle();
            // The flag lives in the lambda and is kept from call to call: the first, third and
            // fifth closings lose the settings, the second and fourth keep them.
            isOther = !isOther;
            if (isOther) Files::Delete(Files::PersistentFolder() + "/preferences.db");
            Quit();
            LaunchAsNewPlayer();
        },
        &IsOver);
    ExpectAllDone();
}

TEST_F(FirstMinutesTest, TheOpeningBattleComesOnceMoreIfTheGameIsClosedInIt) {
    const auto isInBattle = [] { return bool(SceneObject::FindComponent<VideoBattle>()); };
    LaunchOnSlowDevice();
    for (int visit = 0; visit < 2; ++visit) {
        pupil.FollowUntil(isInBattle, "the battle");
        Settle();
        Quit();
        LaunchAsNewPlayer();
        ReachCity();
        // After the first closing it is still night, so the battle is due again. After the second
        // the sun shines, and the tutorial goes on without it.
        EXPECT_EQ(bool(SceneObject::Find("Sun")), visit == 1) << visit;
    }
    // Either outcome ends the wait, so a third battle fails at the check below instead of running
    // into a timeout.
    pupil.FollowUntil([&] { return isInBattle() || Pupil::Step() > 104; }, "the first building");
    EXPECT_FALSE(isInBattle()) << "the device may be too weak for it";
}

TEST_F(FirstMinutesTest, TheOpeningBattleDoesNotComeAgainIfThePlayerHasGoneOnWithAnotherDevice) {
    constexpr int kMineIsBuilt = 107;
    LaunchOnSlowDevice();
    pupil.FollowUntil([] { return bool(SceneObject::FindComponent<VideoBattle>()); }, "the battle");
    Settle();
    Quit();
    // The device was last in the battle while the player's progress already stands behind the
    // mine. The progress decides, and the sun shows it.
    ResumeAfter(kMineIsBuilt);
    EXPECT_TRUE(SceneObject::Find("Sun"));
}

TEST_F(FirstMinutesTest, TheConnectionIsCutAtEachStep) {
    AllowError("error code");
    PlayWithTrouble([this] { CutConnection(); }, &HasLearntAll);
    // The last cut may still be felt when the loop ends, and the checks need a server that has
    // received everything.
    WaitUntilOnline();
    ExpectAllDone();
}

TEST_F(FirstMinutesTest, TheConnectionIsCutUnderEachTouch) {
    AllowError("error code");
    std::set<int> troubled;
    pupil.beforeTouch = [&] {
        // `second` is true just for the first touch in a step, so the connection is cut once there
        // and a repeated touch can succeed.
        if (troubled.insert(Pupil::Step()).second) CutConnection();
    };
    LaunchOnSlowDevice();
    pupil.FinishTutorial();
    ExpectAllDone();
}

// Before each touch that the tutorial asks for, the player touches something else.
TEST_F(FirstMinutesTest, ClumsyFingersDoNoHarm) {
    AllowError("error code");
    // The fixed seed gives the same numbers in each run, so a failure can be repeated.
    std::minstd_rand dice(11);
    const auto anywhere = [&] {
        // Thousandths of the screen, from 0 to 999: 500 and 250 mean half its width and a quarter
        // of its height, whatever its size.
        const float x = static_cast<float>(dice() % 1000), y = static_cast<float>(dice() % 1000);
        return Screen::Size() * Vector2(x, y) / 1000.0f;
    };
    const auto tapTwice = [this] {
        const auto pointer = SceneObject::FindComponent<GuideTextDisplayUI>();
        if (!pointer) return;
        // Read once, before the first tap, because that tap may take the pointer away.
        const Vector2 tip(pointer->Owner().Position());
        Tap(tip);
        Tap(tip);
    };
    const std::function<void()> whims[] = {
        tapTwice, [&] { Tap(anywhere()); }, [&] { Drag(anywhere(), anywhere()); }, [&] { Back(); }, [&] { Wait(4); },
    };
    pupil.beforeTouch = [&] {
        if (Pupil::IsLed()) whims[dice() % std::size(whims)]();
    };
    LaunchOnSlowDevice();
    pupil.FollowUntil(&HasLearntAll, "his own game");
    ExpectAllDone();
}

TEST_F(FirstMinutesTest, OnASlowLine) {
    LaunchOnSlowDevice();
    pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
    DelayServer(2);
    pupil.FollowUntil(&HasLearntAll, "his own game");
    ExpectAllDone();
}

TEST_F(FirstMinutesTest, TheOpeningWaitsForTheRightTapAndBeginsAnewUntilItsStoryIsTold) {
    const auto skipFilm = [this] {
        LaunchAsNewPlayer();
        pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
        Tap("Skip film");
    };
    skipFilm();
    // A tap beside the target must leave the step as it is, even after three seconds.
    const int radar = StepThatSays("RaiseRadar");
    pupil.FollowUntilStep(radar);
    WaitForHand();
    Tap(Vector2(100, 100));
    Wait(3);
    EXPECT_EQ(Pupil::Step(), radar);

    Quit();
    skipFilm();
    // The opening had to be begun again after the first closing. From this value on the server, it
    // counts as told, although the player is still in it; the next launch therefore goes to the
    // city.
    pupil.FollowUntil([this] { return OnServer<Msg::PlayerInfo>().frontFteStep != 0; }, "the husks");
    EXPECT_TRUE(Model<PlayerInfoModel>()->InOpeningFtue);

    Quit();
    LaunchAsNewPlayer();
    ReachCity();
    EXPECT_FALSE(Model<PlayerInfoModel>()->InOpeningFtue);
    EXPECT_TRUE(GuideManager::IsInNewPlayerGuide());
}

TEST_F(FirstMinutesTest, TheOtherHalfOfPlayersSeesOnlyTheFirstFilm) {
    LaunchAsNewPlayer();
    pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
    // Has to come before the film is skipped, for the end of the film decides whether the rest of
    // the opening follows.
    Model<PlayerInfoModel>()->SetGuideTestType(1, Uid());
    Tap("Skip film");
    WaitUntil([] { return UIManager::IsScene(SceneName::MainPlain); }, "the city");
    EXPECT_FALSE(Model<PlayerInfoModel>()->InOpeningFtue);
}

}  // namespace
