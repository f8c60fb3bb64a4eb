// Single steps of the forced guides, and what goes wrong in them.
#include "app/SceneName.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/UseSkill.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenUtils.h"
#include "engine/input/TouchRouter.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "events/tutorial/pointer/ShowMaskHight.h"
#include "hero/campaign/ExpeditionChooseHeroCell.h"
#include "tests/events/guidance/Finger.h"
#include "tests/events/tutorial/TutorialTest.h"
#include "tests/support/BattlePlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/CenterNoticeLogic.h"
#include "world/map/WorldMapManager.h"

namespace {

// Brings a player to one step of a guide, spoils something there and checks whether the guide
// waits, goes on or lets go. `ResumeAfter` enters the tutorial at a stored step, while `Begin`
// starts a single guide in a game that is already running. Steps are looked up by their words with
// `StepThatSays`, and neighbours are counted from there. What the server should hold is set before
// the start, and a refusal before the request that it is meant for. `FirstVisitTest` and
// `LessonTest` choose, through the list `guidType`, which guides count as seen, and so which ones
// still come. Many tests end by opening an ordinary window, which shows that no guide holds the
// screen any longer.
constexpr int kRefusal = 1002, kBeforeFirstBuilding = 103, kGoldenCall = 132;
constexpr int kMarchDrill = 1596, kCollectDrill = 1597, kTrainingDrill = 1598;  // guides of the table

TEST_F(TutorialTest, OnlyTheTouchThatIsAskedForCounts) {
    ResumeAfter(kBeforeFirstBuilding);
    const int plot = StepThatSays("BuildMine");
    pupil.FollowUntilStep(plot);
    WaitForHand();
    EXPECT_FALSE(SceneObject::Find("ExpeditionBtn")) << "it comes later";

    Tap(Vector2(80, 1000));  // the player's portrait
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    EXPECT_TRUE(SceneObject::FindComponent<ShowMaskHight>());
    // A forced step also refuses windows that code tries to open, and the result tells so.
    EXPECT_FALSE(UIManager::OpenMenuUI(UIName::UI_BagView)) << "no other window opens";

    // The first tap moves the guide on, so the place is kept for the second. That one must not
    // choose anything in the window that is just opening: the step rises by one, not by two.
    const Vector2 place = Finger::Tip();
    Tap(place);
    Tap(place);
    Wait(0.5);
    EXPECT_EQ(TopWindow(), UIName::UI_ChooseBuilding_win);
    EXPECT_EQ(Pupil::Step(), plot + 1);
    EXPECT_FALSE(SceneObject::FindComponent<ShowMaskHight>());
}

TEST_F(TutorialTest, WithoutAConnectionATapExplainsWhyNothingHappens) {
    AllowError("error code");
    ResumeAfter(kBeforeFirstBuilding);
    // The step after the plot, in which a building is picked from the list.
    const int list = StepThatSays("BuildMine") + 1;
    pupil.FollowUntilStep(list);
    WaitForHand();
    StopServer();
    Wait(0.5);
    Tap(Finger::Tip());
    EXPECT_TRUE(SceneObject::FindComponent<CenterNoticeLogic>());
    // The touch is not counted while the server is away; the same touch moves the step on once the
    // connection is back.
    EXPECT_EQ(Pupil::Step(), list);

    RestartServer();
    WaitUntilOnline();
    Wait(1);
    Tap(Finger::Tip());
    Wait(0.5);
    EXPECT_EQ(Pupil::Step(), list + 1);
}

TEST_F(TutorialTest, OnlyThePlotOfTheStepTakesATapInTheScene) {
    ResumeAfter(kBeforeFirstBuilding);
    // The guide's own test for taps on plots. It is more than a question: a yes counts as the
    // touch itself, removes the mask and moves the step on. That is why the refused plot is asked
    // about first.
    const auto mayTap = NewPlayerGuide::Running()->GetBlockHandle();
    const int ship = 1, plot = Model<BuildingInfoModel>()->GetUnlockBlockIdForBuildType(21);
    EXPECT_FALSE(mayTap(plot)) << "a dialogue is still open";

    const int step = StepThatSays("BuildMine");
    pupil.FollowUntilStep(step);
    WaitForHand();
    EXPECT_FALSE(mayTap(ship));
    EXPECT_TRUE(SceneObject::FindComponent<ShowMaskHight>());
    EXPECT_TRUE(mayTap(plot));
    EXPECT_FALSE(SceneObject::FindComponent<ShowMaskHight>());
    Wait(0.3);
    EXPECT_EQ(Pupil::Step(), step + 1);
}

TEST_F(TutorialTest, NoStepIsLostIfThePhoneSleepsWhileTheCameraFlies) {
    ResumeAfter(kBeforeFirstBuilding);
    const int ship = StepThatSays("TapShip");
    pupil.FollowUntilStep(ship);
    Pass(600);
    // The long pause must neither skip the step nor let it pass as done.
    EXPECT_EQ(Pupil::Step(), ship);
}

TEST_F(TutorialTest, ATapThatFetchesSoldiersSkipsTheRing) {
    constexpr int kPlot = 20;
    GiveBuilding(kPlot, BuildType::Assault, 1);
    Start();
    Ask(RouteName::TrainTroops, Msg::TrainTroops{.blockId = kPlot, .troopId = 10101, .count = 3});
    // Now the three soldiers are ready, so a tap on the barracks fetches them instead of opening
    // the ring.
    Pass(600);
    Begin(kTrainingDrill);
    WaitForHand();
    const int barracks = Pupil::Step();
    Tap(Finger::Tip());
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::GainTroops), 1);
    // One step for the barracks and one for the ring, which never opens here; stopping at the ring
    // would leave the hand pointing at nothing.
    EXPECT_EQ(Pupil::Step(), barracks + 2);
}

// The steps of an earlier version, and the words of the first step after them.
TEST_F(TutorialTest, AnUpdateInTheMiddleLeadsOn) {
    for (const auto& [step, words] : {std::pair(121, "TapShip"), {142, "ToMissions"}}) {
        ResumeAfter(step);
        pupil.FollowUntilStep(StepThatSays(words));
        // The next round launches the game anew, so this one has to be closed first.
        Quit();
    }
}

TEST_F(TutorialTest, AnOpenConversationIsLiftedOverTheOverlay) {
    Start();
    // Opened before the guide begins, so the overlay comes second and would otherwise cover the
    // conversation.
    UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {/*conversation=*/4, false, 0});
    Begin(1594);
    Wait(3);
    EXPECT_TRUE(Pupil::IsLed());
    FollowToTheEnd();
    BackToMainScreen();
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
}

TEST_F(TutorialTest, ARefusedSaveOrCallStopsNothing) {
    ExpectError("leads nowhere");  // the step waits for a hero who doesn't come
    ResumeAfter(StepThatSays("FinishForFree"));
    pupil.FollowUntilStep(kGoldenCall);
    // Both refusals are set only here, since an earlier save would already have used up the first.
    RefuseNext(RouteName::GuideStep, kRefusal);
    RefuseNext(RouteName::RecruitHero, kRefusal);
    pupil.FinishTutorial();
}

TEST_F(TutorialTest, ARefusedBuildingLeavesNoWindowInTheWay) {
    ResumeAfter(kBeforeFirstBuilding);
    // Only the first request is refused. The guide has to get as far as the ship nevertheless,
    // with the list of buildings closed.
    RefuseNext(RouteName::CreateBuilding, kRefusal);
    pupil.FollowUntilStep(StepThatSays("TapShip"));
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

TEST_F(TutorialTest, APlayerWhoIsToldToTapAndGoOnMayTapAnywhere) {
    ResumeAfter(StepThatSays("FinishForFree"));
    const int welcome = kGoldenCall + 2;
    pupil.FollowUntilStep(welcome);
    WaitForHand();
    // Far from the hand on purpose: this step takes a tap at any place.
    Tap(Vector2(200, 300));
    WaitForWindow(UIName::UI_City);  // the hero has been introduced, so the window of the calls closes, too
}

TEST_F(TutorialTest, TheMonsterAndTheMarchAreAskedForAgain) {
    Start();
    RefuseNext(RouteName::GetGuidMonsterPoint, kRefusal);
    RefuseNext(RouteName::WorldMarch, kRefusal);
    Model<PlayerInfoModel>()->GetPlayerInfo()->fteStep = 1;  // outside the tutorial, a refusal is shown
    Begin(kMarchDrill);
    // The slider is the fourth step of this guide, three after the one it begins with.
    const int slider = Pupil::Step() + 3;
    pupil.FollowUntilStep(slider);
    // The refused request and its repetition; without the second there would be no monster to
    // march to.
    EXPECT_EQ(CountSent(RouteName::GetGuidMonsterPoint), 2);

    const auto corners = Find("numSlider(Clone)")->Rect()->WorldCorners();
    // The first two corners are those of the left edge, so their mean is the middle of that edge.
    // The handle lies 14 to the right of it while the slider stands at its beginning.
    const Vector2 left = Vector2(corners[0] + corners[1]) / 2.0f;
    Drag(left + Vector2(14, 0), left + Vector2(200, 0));
    Wait(2);
    EXPECT_EQ(Pupil::Step(), slider) << "half of them are not enough";

    FollowToTheEnd();
    WaitUntil([this] { return CountSent(RouteName::WorldMarch) == 2; }, "the second attempt");
    const auto marches = Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch);
    // Index 1 is the repeated march. It must carry all 20 soldiers again, not an empty or halved
    // troop.
    EXPECT_EQ(marches[1]->soldiers->troops.at(0)->count, 20);
}

TEST_F(TutorialTest, AThirdTapOnTheSliderSendsAllTroops) {
    Start();
    Begin(kMarchDrill);
    const int slider = Pupil::Step() + 3;
    pupil.FollowUntilStep(slider);
    const auto corners = Find("numSlider(Clone)")->Rect()->WorldCorners();
    const Vector2 handle = Vector2(corners[0] + corners[1]) / 2.0f + Vector2(14, 0);
    // Two taps leave the step as it is, and the third fills the slider and goes on.
    for (const bool isEnough : {false, false, true}) {
        Tap(handle);
        Wait(1);
        EXPECT_EQ(Pupil::Step() != slider, isEnough);
    }
    FollowToTheEnd();
    EXPECT_EQ(Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch).at(0)->soldiers->troops.at(0)->count, 20);
}

TEST_F(TutorialTest, StepsWithoutTheirTargetAreGivenUp) {
    ExpectError("leads nowhere");  // the missing mine is searched for without a miss
    Start();                       // nothing has been built
    Begin(kCollectDrill);
    pupil.FollowUntilStep(Pupil::Step() + 1);
    Wait(0.2);
    // Giving up shows itself as one more saved step. Counted from the step's beginning, nothing is
    // saved after 0.2 + 4.5 = 4.7 s, and exactly one save has followed after 5.7 s.
    const int saves = CountSent(RouteName::GuideStep);
    Wait(4.5);  // with a wait of 1.5 s, the sixth search is the last
    EXPECT_EQ(CountSent(RouteName::GuideStep), saves);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::GuideStep), saves + 1);
}

TEST_F(TutorialTest, APlayerWhoIsThrownOutCanAnswer) {
    ResumeAfter(kBeforeFirstBuilding);
    pupil.FollowUntilStep(StepThatSays("BuildMine"));
    WaitForHand();
    // Sent while the guide waits for a touch of its own, when other windows are refused; this one
    // has to appear all the same.
    Push(Msg::KickPlayer{.type = 1});
    WaitFor(Word("Btn.SignOut"));
}

TEST_F(TutorialTest, AnUnknownGuideLeavesThePlayerFree) {
    Start();
    ExpectError("777");
    Begin(777);
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
}

TEST_F(TutorialTest, TheDrillIsPlayedThrough) {
    GiveRiches();
    GiveShipLevel(2);
    Start();
    Begin(1590);
    pupil.FollowUntilStep(StepThatSays("OpenLand"));
    // The monster is requested once in the whole guide, so asking for it ahead of time would make
    // this 2.
    EXPECT_EQ(CountSent(RouteName::GetGuidMonsterPoint), 1) << "the step before the monster has not asked";
    FollowToTheEnd();
    WaitForWindow("UnlockBlock_win");
}

TEST_F(TutorialTest, TheSkyIsSearched) {
    Start();
    UIManager::OpenMenuUI(UIName::UI_Gacha);
    Tap("rescueToggle");
    Tap("OneButton");
    Begin(1591);
    FollowToTheEnd();
    // The count includes the tap made before the guide began, so the two together may lead to a
    // single call.
    WaitUntil([this] { return CountSent(RouteName::RecruitHero) == 1; }, "the call");
    ExpectAdviceAfterHisCard();
}

TEST_F(TutorialTest, AButtonOfTheMapsMenuIsWaitedFor) {
    Start();
    Tap("StarMapBtn");
    Wait(4);
    Begin(1592);
    // Longer than a guide waits for a missing mine before it gives up. Here it must go on waiting,
    // since the menu appears only when the player opens it.
    Wait(8);
    EXPECT_TRUE(Pupil::IsLed());
    WorldMapManager::Instance()->ShowMapButtonByPoint(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, false);
    FollowToTheEnd();
}

TEST_F(TutorialTest, ALastTapOnTheTaskLeadsOnToIt) {
    Start();
    Begin(1595);
    FollowToTheEnd();
    // The last touch of one guide starts the next, so the end of the first must not clear away
    // what the task has just begun.
    EXPECT_TRUE(OvrenTaskManager::IsInGuide());
    WaitForHand();
}

TEST_F(TutorialTest, TheOpeningCanBeShownAgain) {
    Start();
    Begin(1593);
    pupil.FollowUntil([] { return UIManager::IsScene(SceneName::OpeningAnimation); }, "the opening");
    pupil.FollowUntil([] { return UIManager::IsScene(SceneName::MainPlain); }, "the city");
    ReachCity();
    BackToMainScreen();
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
}

// ---- The first visit to the campaign

class FirstVisitTest : public TutorialTest {
protected:
    void SetUp() override {
        // Changes the player on the server, so it has to happen before `Start`, with which the
        // game fetches him.
        Change([](server::Player& player) { player.Get<Msg::GuidTypeData>().guidType = {1}; });
        GiveHero(kIlka);
        Start();
    }
    static constexpr int kTeamStep = 305, kShipLeaves = 309;

    void OpenMissions() {
        Tap("Missions");
        WaitForWindow(UIName::UI_Expedition);
    }
};

TEST_F(FirstVisitTest, TheDarkMapTakesNoTouchAndAKilledGuideLeavesTheMissionToThePlayer) {
    OpenMissions();
    // Made while the map is still dark. If it counted, it would open the mission past the guide,
    // which would then not reach the team.
    Tap(Vector2(UIManager::GetCurrentUI()->GetCellObject(101)->Owner().Position()));
    pupil.FollowUntilStep(kTeamStep);

    Restart();
    for (const char* step : {"Missions", "The crater's rim", "Fight"}) Tap(step);
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    EXPECT_EQ(Model<ChapterModel>()->GetSelectHeroCount(), 3) << "the strongest heroes are proposed";
    for (const char* step : {"Into battle", "Skip"}) Tap(step);
    pupil.FollowUntilStep(StepThatSays("DragCard"));
    Restart();
    EXPECT_FALSE(Pupil::IsLed());
    // The lesson stops the clock, and a game closed in the middle of it must not begin with time
    // standing still.
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(FirstVisitTest, ATapOnAHeroWhoHasJoinedByHerselfDoesNotSendHerAway) {
    constexpr int kMaren = 20001;
    const auto countTeam = [] { return Model<ChapterModel>()->GetSelectHeroCount(); };
    OpenMissions();
    pupil.FollowUntil([&] { return countTeam() == 3; }, "the team");
    // Once at the moment the third hero joins and once after she has settled. Each time her card
    // in the list and a place in the team are tapped, either of which could send a hero away.
    for (const double pause : {0.0, 2.0}) {
        Wait(pause);
        Tap(Vector2(UIManager::GetCurrentUI()->GetCellObject(kMaren)->Owner().Position()));
        Tap(Vector2(SceneObject::FindComponent<ExpeditionChooseHeroItem>()->Owner().Position()));
        EXPECT_EQ(countTeam(), 3);
    }
    Tap("Into battle");
    EXPECT_TRUE(Model<PlayerInfoModel>()->InExpeditionGuide);
}

TEST_F(FirstVisitTest, ARefusedMissionLeadsBackToTheCity) {
    OpenMissions();
    // Set long before the request, which is sent only after the ship has left.
    RefuseNext(RouteName::StartPve, kRefusal);
    pupil.FollowUntilStep(kShipLeaves);
    EXPECT_FALSE(Sees("Bag")) << "nothing lies over the ship";
    pupil.FollowUntil([this] { return CountSent(RouteName::StartPve) == 1; }, "the request");
    FollowToTheEnd();
    // The missions must open and close again after the refusal, or the player would be stuck in
    // the city.
    OpenMissions();
    Tap("backBtn");
    WaitForWindow(UIName::UI_City);
}

TEST_F(FirstVisitTest, ATaskThatLeadsToTheMapMakesWayForTheGuide) {
    OvrenTaskManager::Instance()->StarGuideTask({101, 1}, /*kind=*/1501, 0);
    pupil.FollowUntilStep(kTeamStep);
    FollowToTheEnd();
    Wait(1);
    // The guide takes over from the task for good: the task must not come back when the guide has
    // ended.
    EXPECT_FALSE(OvrenTaskManager::IsInGuide());
}

TEST_F(FirstVisitTest, TheGuideWaitsForWhatLiesOverTheMap) {
    // The argument opens a mission at once, so another window lies over the map from the
    // beginning.
    UIManager::OpenMenuUI(UIName::UI_Expedition, {101});  // as a task does
    Wait(5);
    EXPECT_NE(TopWindow(), UIName::UI_Expedition);
    EXPECT_FALSE(Pupil::IsLed());
    Tap("Fight");
    // Going on to the fight puts still more between the player and the map. The windows are closed
    // one by one, and only when the map is on top may the guide begin.
    Wait(1);
    while (TopWindow() != UIName::UI_Expedition) Back();
    pupil.FollowUntilStep(StepThatSays("FirstMission"));
    WaitForHand();
}

TEST_F(FirstVisitTest, APlayerWhoWouldRatherNotChooseATeamIsFree) {
    OpenMissions();
    pupil.FollowUntilStep(kTeamStep);
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    Tap("ExpeditionChooseHero(Clone)/close");
    Wait(1);
    EXPECT_FALSE(Pupil::IsLed());
    BackToMainScreen();
    Tap("Bag");
    WaitForWindow(UIName::UI_BagView);
}

// ---- Battles

class LessonTest : public TutorialTest {
protected:
    void StartWithLessons(std::vector<int32_t> seen = {1403}) {
        Change([seen](server::Player& player) { player.Get<Msg::GuidTypeData>().guidType = seen; });
        GiveHero(kIlka, 10);
        Start();
    }
    // Goes through `battle.field` without a check, so it may be called only while a battle is
    // loaded.
    size_t CountUnits() const { return battle.field->GetUnitManager()->AttackUnitList().size(); }

    BattlePlayer battle{*this};
};

TEST_F(LessonTest, TheFirstCardWantsADragAndTheNextATap) {
    StartWithLessons();
    battle.Load(101, {kIlka});
    const int drag = StepThatSays("DragCard");
    WaitForHand();
    Tap(Finger::Tip());
    Wait(2);
    EXPECT_EQ(Pupil::Step(), drag);
    EXPECT_EQ(Clock::TimeScale(), 0);
    // The clock stands still and the tap has landed nobody: the one unit was there before. The
    // card then adds four to make 5, and the later one three to make 8.
    EXPECT_EQ(CountUnits(), 1u);
    Drag(Finger::Tip(), Vector2(300, 600));
    Wait(0.5);
    EXPECT_NE(Pupil::Step(), drag) << "a tap before is no reason to refuse it";

    FollowToTheEnd();
    Wait(3);
    EXPECT_EQ(CountUnits(), 5u);
    // Starts the second lesson in the battle that is already running, because the first mission
    // itself has only the one with the drag.
    UIManager::GetGuideManager()->CheckGuide(/*drill in a battle*/ 1599, /*isInit=*/true, nullptr);
    pupil.FollowUntilStep(StepThatSays("TapCard"));
    FollowToTheEnd();
    Wait(3);
    EXPECT_EQ(CountUnits(), 8u);
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(LessonTest, ItCountsOnlyAfterItsEndSoThatItComesAgainIfTheGameIsClosed) {
    static constexpr int kCards = 1501;
    const auto hasSeen = [this] { return std::ranges::count(OnServer<Msg::GuidTypeData>().guidType, kCards) > 0; };
    StartWithLessons();
    battle.Load(101, {kIlka});
    WaitForHand();
    // Written only at the end. If it were stored at the beginning, a player who closes the game
    // here would never see the rest.
    EXPECT_FALSE(hasSeen());
    FollowToTheEnd();
    Settle();
    EXPECT_TRUE(hasSeen());
}

TEST_F(LessonTest, TheFirstHardMissionAsksForTroops) {
    StartWithLessons();
    battle.Load(103, {kIlka});
    pupil.FollowUntilStep(StepThatSays("KeepLanding"));
    // Counted at the step itself, so that units landed earlier don't pass for the ones the lesson
    // asks for.
    const size_t before = CountUnits();
    FollowToTheEnd();
    Wait(3);
    EXPECT_GT(CountUnits(), before);
    EXPECT_EQ(Clock::TimeScale(), 1);
}

TEST_F(LessonTest, TroopsCanBeLandedBeforeTheLessonAboutSkills) {
    StartWithLessons();
    battle.Load(102, {kIlka});
    const size_t before = CountUnits();
    const auto& cards = battle.screen->SoliderLanders();
    // A place may have no card at all, so the pointer is tested first.
    const auto canLand = [](const auto& card) { return card && card->Owner().IsActive() && card->Candown->IsActive(); };
    WaitUntil([&] { return std::ranges::any_of(cards, canLand); }, "enough energy");
    // An assertion that stops the test: if the lesson had begun, the drag below would be led by it
    // and prove nothing.
    ASSERT_NE(Pupil::Step(), StepThatSays("DragSkill"));
    // The wait has just found such a card, so the search can't come back empty. One star is for
    // the iterator, the other for the pointer in the list.
    Drag(BattlePlayer::MiddleOf(**std::ranges::find_if(cards, canLand)), Vector2(600, 600));
    Wait(3);
    EXPECT_GT(CountUnits(), before);
}

TEST_F(LessonTest, ASkillThatIsCastBeforeTheLessonReplacesIt) {
    StartWithLessons();
    battle.Load(102, {kIlka});
    const SkillItem& skill = *battle.screen->HeroBattleLanders().at(0)->Skill;
    WaitUntil([&] { return skill.useSkill->IsEnoughEnergy; }, "enough energy");
    ASSERT_NE(Pupil::Step(), StepThatSays("DragSkill"));
    Tap(BattlePlayer::MiddleOf(skill));
    // Taken right after the cast. The camera must get more than 10 further in five seconds, which
    // shows that the battle goes on and no lesson has stopped it.
    const float before = CameraController::Instance()->CameraPosition().x;
    Wait(5);
    EXPECT_FALSE(GuideManager::IsInNewPlayerGuide());
    EXPECT_GT(CameraController::Instance()->CameraPosition().x, before + 10);
}

TEST_F(LessonTest, ASkillIsCastWhereverTheDragEnds) {
    StartWithLessons();
    battle.Load(102, {kIlka});
    pupil.FollowUntilStep(StepThatSays("DragSkill"));
    WaitForHand();
    // Casting costs energy, so a lower number is the proof that the skill was really used.
    const int energy = battle.screen->GetCurrentEnergyNum();
    Drag(Finger::Tip(), Vector2(100, 900));
    Wait(0.5);
    EXPECT_LT(battle.screen->GetCurrentEnergyNum(), energy);
    EXPECT_FALSE(Pupil::IsLed());
}

TEST_F(LessonTest, AThirdTapCastsTheSkillToo) {
    StartWithLessons();
    battle.Load(102, {kIlka});
    pupil.FollowUntilStep(StepThatSays("DragSkill"));
    WaitForHand();
    const int energy = battle.screen->GetCurrentEnergyNum();
    const Vector2 skill = Finger::Tip();
    // The first two taps cost nothing, and the third casts the skill as a drag would.
    for (const bool isCast : {false, false, true}) {
        Tap(skill);
        Wait(0.5);
        EXPECT_EQ(battle.screen->GetCurrentEnergyNum() < energy, isCast);
    }
    EXPECT_FALSE(Pupil::IsLed());
}

TEST_F(LessonTest, AnEarlyDefeatEndsTheLessonsAndNamesTheFreeCall) {
    StartWithLessons();
    for (const char* step : {"Missions", "The crater's rim", "Fight", "Into battle", "Skip"}) Tap(step);
    battle.WaitForFight();
    pupil.FollowUntilStep(StepThatSays("DragCard"));
    // Forces the defeat while the lesson still waits for its card. The lesson has to end, or its
    // hand and its stopped clock would stay over the result.
    battle.field->BattleTimeOut();
    WaitFor(Word("Dialogue.6.1"));
    FollowToTheEnd();
    EXPECT_TRUE(Sees("Try again"));
    Tap("Find heroes");
    WaitForWindow(UIName::UI_Gacha);
    Tap("OneButton");
    ExpectAdviceAfterHisCard();
    EXPECT_TRUE(Model<HeroModel>()->GetOwnHeroDataForId(kLysa));
    EXPECT_FALSE(Pupil::IsLed());
}

TEST_F(LessonTest, TheFreeCallIsNamedOnceAndKeepsNobodyFromAnotherTry) {
    constexpr double kTimeToNotice = 1.2;  // seconds in which no tap counts after any defeat
    // The first mission's lesson counts as seen, so nothing but the free call can lead the player
    // here.
    StartWithLessons({1403, /*the first mission's*/ 1501});
    for (const char* step : {"Missions", "The crater's rim", "Fight", "Into battle", "Skip"}) Tap(step);
    battle.WaitForFight();
    // The first defeat is left before the crew speaks, so their advice is still owed at the
    // second. There it is heard, and from the third on it must not come again.
    for (const bool isLeftAtOnce : {true, false, true}) {
        battle.field->BattleTimeOut();
        WaitFor("Try again");
        Wait(kTimeToNotice);
        EXPECT_TRUE(TouchRouter::IsOn());
        if (!isLeftAtOnce) {
            WaitFor(Word("Dialogue.6.1"));
            FollowToTheEnd();
        }
        Tap("Try again");
        // Until the old battle is gone, `battle.screen` still belongs to it, and waiting for the
        // fight could take the lost battle for the new one.
        WaitUntil([this] { return !battle.screen; }, "the end of the lost battle");
        WaitForWindow(UIName::UI_Battle);
        battle.WaitForFight();
        EXPECT_FALSE(Pupil::IsLed());
    }
    battle.field->BattleTimeOut();
    WaitFor("Try again");
    // Long enough for the advice to appear if it were still to come; leaving at once would prove
    // nothing.
    Wait(4);
    EXPECT_FALSE(Pupil::IsLed()) << "the crew has already named it";
}

// ---- Films

TEST_F(TutorialTest, AFilmHasItsSubtitlesAndEndsByItself) {
    Start();
    bool isOver = false;
    OvrenUtils::OpenVideo(1, [&] { isOver = true; });
    const auto subtitle = [] { return SceneObject::Find("subtitle")->GetComponent<Text>(); };
    // Three seconds into the film: the first subtitle is fully visible, and the button for closing
    // is still hidden.
    Wait(4);  // it begins after a second
    EXPECT_EQ(subtitle()->GetText(), Word("Video.1.1"));
    EXPECT_EQ(subtitle()->GetColor().a, 1);
    EXPECT_FALSE(Sees("closeFilm"));
    // Now 8.5 s have passed, 7.5 of them in the film, so the second subtitle and the button are
    // due.
    Wait(4.5);
    EXPECT_EQ(subtitle()->GetText(), Word("Video.1.2"));
    EXPECT_TRUE(Sees("closeFilm"));
    // Nobody touches the button, so only the film's own end can set the flag. The wait also keeps
    // the flag alive until the callback has used it.
    WaitUntil([&] { return isOver; }, "its end");
}

}  // namespace
