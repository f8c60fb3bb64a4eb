/*
 * Plays the campaign's screens from the map through a mission's details to the team, the sweeps
 * and the battle, and checks texts, windows, sent requests and the models behind them. Begin
 * starts the game and opens the map, so what must hold from the first moment, such as the ship's
 * level, is set before it. Some tests then change the server's data and push it to the running
 * client. ChooseTeamFor leads from the open map to an emptied team, which TapHero fills. Waits
 * stand before many checks, because animations and answers take time.
 */
#include "battle/field/BattleData.h"
#include "city/scene/BlockButtonModel.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "core/SoundPlayLogic.h"
#include "engine/device/Screen.h"
#include "events/tasks/TaskModel.h"
#include "gds/ItemNew.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionChooseHeroCell.h"
#include "hero/campaign/GameChapter.h"
#include "hero/roster/HeroModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "rules/FightRules.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/host/Handler.h"
#include "tests/city/EitherOrderTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kMaren = 20001, kJoric = 20002, kThird = 20003, kFourth = 20004;
constexpr int kHard = 105, kCurrent = 108, kBoss = 110;

// A player with four heroes who has won the first missions with all stars, and used up the attempts at the hard one.
class CampaignScreensTest : public EitherOrderTest {
protected:
    void Begin(int strength = 100) {
        for (const int hero : {kMaren, kJoric, kThird, kFourth}) GiveHero(hero);
        GiveRiches();
        Change([strength](server::Player& player) {
            auto& list = player.Get<Msg::ExpeditionList>();
            list.curExpeditionId = kCurrent;
            // Missions 101 to 107 get a record with three stars. The current one, 108, gets none,
            // so the hard mission 105 is won already and the boss at 110 still lies ahead.
            for (int id = 101; id < kCurrent; ++id)
                list.expeditions.push_back(MakeRef<Msg::Expedition>(Msg::Expedition{.id = id, .star = {1, 1, 1}}));
            auto& points = player.Get<Msg::StrengthData>();
            points.curStrength = strength;
            // The next point of strength is due 100 seconds after the server's present time. Short
            // tests therefore keep the strength they began with, while Pass(400) goes beyond that
            // moment and lets it grow.
            points.nextTime = static_cast<int32_t>(player.Now()) + 100;
        });
        EitherOrderTest::Start();
        Tap("Missions");
        WaitForWindow(UIName::UI_Expedition);
        Wait(1);
    }
    void UseUpAttempts() {
        // A record's count is the number of attempts left. The list is pushed because the client
        // is already running when this is called after Begin.
        Change([](server::Player& player) {
            for (const auto& record : player.Get<Msg::ExpeditionList>().expeditions) record->count = 0;
            player.Push(player.Get<Msg::ExpeditionList>());
        });
    }
    static bool IsInView(int mission) {
        // A mission without a cell on the current screen counts as out of view. Otherwise the
        // node's position must lie strictly between the left and right edges; its height doesn't
        // matter.
        const auto node = UIManager::GetCurrentUI()->GetCellObject(mission);
        return node && node->Owner().Position().x > 0 &&
               node->Owner().Position().x < static_cast<float>(Screen::Width());
    }
    void TapMission(int mission, std::string_view window = UIName::UI_ExpeditionDetail) {
        // If no node has this id, nothing is tapped, and only the wait for the window below can
        // reveal it.
        for (const auto& node : SceneObject::FindComponents<GameChapter>())
            if (node->Eid() == mission) Tap(Vector2(node->Owner().Position()));
        WaitForWindow(window);
        Wait(0.3);
    }
    // Opens the team's window and empties it. Returns the team that it proposed.
    std::vector<int> ChooseTeamFor(int mission) {
        TapMission(mission);
        Tap("challengeBtn");
        WaitForWindow(UIName::UI_ExpeditionChooseHero);
        // This is a copy, which the loop needs: each tap takes a hero out of the model's own list
        // while the loop is running.
        const auto proposed = Model<ChapterModel>()->GetSelectHeroList();
        for (const int hero : proposed) TapHero(hero);
        return proposed;
    }
    // The same tap puts a hero into the team or takes him out, so the caller must know whether he
    // is in it. The pause lets the screen settle before the next tap.
    void TapHero(int hero) {
        Tap(Handle(&UIManager::GetCurrentUI()->GetCellObject(hero)->Owner()));
        Wait(0.8);
    }
    // Shows the places as they are on screen, with 0 for an empty one. The model's list has no
    // gaps and another order, so the two can't be compared directly.
    static std::vector<int> Slots() {
        std::vector<int> heroes;
        for (const auto& slot : SceneObject::FindComponents<ExpeditionChooseHeroItem>())
            heroes.push_back(slot->GetHeroId());
        return heroes;
    }
};
IN_EITHER_ORDER(CampaignScreensTest);

TEST_P(CampaignScreensTest, TheMapHasMusicOfItsOwnIfThePlayerStays) {
    Begin();
    // Begin has already waited one second on the map, so the first look comes after about 4
    // seconds and the second after about 11. The music has to start between them.
    Wait(3);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName("bgm_war_2_calm")) << "many leave for a mission at once";
    Wait(7);
    const auto calm = AudioManager::GetSoundPlayLogicByName("bgm_war_2_calm");
    ASSERT_TRUE(calm);
    EXPECT_GT(calm->GetVolume(), 0);
    Back();
    Wait(3);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName("bgm_war_2_calm"));
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName("ambience_city"));

    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(10);
    // Compares the object itself, not its name: leaving the map must pause this music, and coming
    // back must resume it instead of creating it anew.
    EXPECT_EQ(AudioManager::GetSoundPlayLogicByName("bgm_war_2_calm"), calm) << "it goes on where it stopped";
    // The first call returns an action, and the second pair of parentheses runs it.
    BlockButtonModel::OpenQuickFindUi()();  // what the player lacks drops on the world map
    WaitForWindow(UIName::UI_QuickFind);
    Wait(3);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName("bgm_war_2_calm"));
}

TEST_P(CampaignScreensTest, TheWayToANewMissionGrowsOnce) {
    Begin();
    EXPECT_FALSE(SceneObject::Find("NowCustom_tips(Clone)"));
    // The marker is missing one second after the map opens and present after two and a half. When
    // the map is opened again below, it must be there with no such delay, because the way has
    // already grown.
    Wait(1.5);
    EXPECT_TRUE(SceneObject::Find("NowCustom_tips(Clone)"));
    Back();
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    EXPECT_TRUE(SceneObject::Find("NowCustom_tips(Clone)"));
}

TEST_P(CampaignScreensTest, ANodeThatIsUsedAgainForgetsItsGrowingWay) {
    Begin();
    for (const auto& node : SceneObject::FindComponents<GameChapter>()) {
        if (node->Eid() != kCurrent) continue;
        // Gives the node other data while its way is still waiting to grow, as happens when a cell
        // is reused. The test before shows that the marker would appear within the same 1.5
        // seconds if the delayed step were not dropped.
        node->chapterId = 3;
        node->ChangeData(0, {});
    }
    Wait(1.5);
    EXPECT_FALSE(SceneObject::Find("NowCustom_tips(Clone)"));
}

TEST_P(CampaignScreensTest, TheMapEndsWhereTheShipIsTooSmallAndRemembersItsChapter) {
    GiveShipLevel(8);
    Begin();
    const auto turn = [&](const char* arrow, int chapter) {
        Tap(arrow);
        Wait(2);
        // Takes the chapter's fifth mission as its landmark: for chapter 2 that is 205.
        EXPECT_TRUE(IsInView(chapter * 100 + 5)) << chapter;
        const auto name = Find(Word(fmt::format("Chapter{}Name", chapter)));
        // The name must have reached the middle of the screen, within 3 pixels, by the time the
        // land has moved.
        EXPECT_NEAR(name->Position().x, static_cast<float>(Screen::Width()) / 2, 3)
            << "it has come faster than the land";
    };
    EXPECT_FALSE(Sees("ButtonLeft"));
    turn("ButtonRight", 2);
    // A drag of 1200 pixels to the left does the same as the right arrow and leads on to chapter
    // 3. With the ship at level 8 that is the last open one, so a lock replaces the arrow there
    // and names level 11.
    Drag(Vector2(1700, 150), Vector2(500, 150));
    Wait(2);
    EXPECT_TRUE(IsInView(305));
    EXPECT_FALSE(Sees("ButtonRight"));
    Tap("ButtonRightLock");
    WaitFor(Word("UI.MissionUnlockShipLevel", {11}));
    Back();
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(1);
    EXPECT_TRUE(IsInView(305));
    turn("ButtonLeft", 2);
    turn("ButtonLeft", 1);
    EXPECT_FALSE(Sees("ButtonLeft"));
}

TEST_P(CampaignScreensTest, TheMapFollowsTheCampaignIntoTheNextLand) {
    GiveShipLevel(8);
    Begin();
    // The campaign moves on while the map is closed, so it is the next opening that must choose
    // chapter 2 instead of the chapter shown before.
    Back();
    Push(Msg::ExpeditionList{.curExpeditionId = 201});
    Wait(1);
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(1);
    EXPECT_TRUE(IsInView(201));
}

TEST_P(CampaignScreensTest, WithAllChaptersOpenTheLastLiesBeforeTheFirst) {
    GiveShipLevel(25);
    Begin();
    // On the first chapter this arrow is hidden while later chapters are locked. With all of them
    // open the map goes round, from chapter 1 back to chapter 12.
    Tap("ButtonLeft");
    Wait(2);
    EXPECT_TRUE(IsInView(1205));
    EXPECT_FALSE(Sees("ButtonRightLock"));
}

TEST_P(CampaignScreensTest, TheEarlierMapShowsAMissionAndItsHillsLagBehind) {
    Begin();
    Back();
    const auto map = UIManager::OpenMenuUI("Expedition", {kHard});
    WaitForWindow("ExpeditionCustomInfo_tips");
    EXPECT_EQ(Model<ChapterModel>()->BattleExpeditionId, kHard);
    Back();
    Wait(0.5);
    TapMission(103, "ExpeditionCustomInfo_tips");
    Back();
    Wait(0.5);
    Drag(Vector2(1700, 900), Vector2(500, 900));
    Wait(3);
    const float way = map->Owner().FindInside("missions")->Rect()->AnchoredPosition().x;
    // Proves that the land has really moved. Without this, a map that stood still would pass the
    // next check with 0 on both sides.
    EXPECT_LT(way, -500);
    // The hills cover a fifth of the way: when the missions have moved by -600, they stand at
    // -120.
    EXPECT_NEAR(map->Owner().FindInside("goArray")->LocalPosition().x, 0.2f * way, 2);
}

TEST_P(CampaignScreensTest, AMissionTellsOfItsRewardsAndEnemies) {
    Begin();
    TapMission(kCurrent);
    EXPECT_EQ(TextOf("infoTransform/tips"), Word("UI.FirstClearanceAward"));
    for (const char* cell : {"items", "monsters"}) {
        Tap(cell);
        WaitForWindow(UIName::UI_ShowItem);
        Back();
    }
    Tap("helpGo");
    WaitForWindow(UIName::ExpenditionHelp_win);
    Back();
    Back();
    TapMission(kBoss);
    Tap("monsters");
    WaitFor(Word("Boss.Warden.Des"));
    // One step back closes the text about the boss, and the second closes the mission's details,
    // so that the map can be tapped again.
    Back();
    Back();
    // The current mission has no stars yet, so it can't be swept. The one after it, 109, can't
    // even be entered.
    TapMission(kCurrent);
    Tap("moppingBtn");
    WaitFor(Word("Tips.AllStarsNeeded"));
    Back();
    TapMission(kCurrent + 1);
    Tap("challengeBtn");
    WaitFor(Word("Balloon.LockUnlocked"));
}

TEST_P(CampaignScreensTest, HeroesKeepTheirPlacesInTheTeam) {
    Begin();
    ChooseTeamFor(kCurrent);
    for (const int hero : {kMaren, kJoric, kThird, kFourth}) TapHero(hero);
    // The team is full with three. Neither the tap on the fourth hero in the loop above nor this
    // message, which asks for him by another route, may push anyone out.
    OvrenEventManager::SendMessage(EventName::HeroComboOneKeyGo, kFourth);
    EXPECT_EQ(Slots(), (std::vector{kMaren, kJoric, kThird}));
    Tap("chooseHeros");
    // A tap on the first place empties it, and the others don't move up. The next hero to join
    // takes that free place.
    EXPECT_EQ(Slots(), (std::vector{0, kJoric, kThird}));
    TapHero(kFourth);
    TapHero(kJoric);
    EXPECT_EQ(Slots(), (std::vector{kFourth, 0, kThird}));
    // The model lists heroes in the order in which they joined. The third was there before the
    // fourth, although the fourth stands in the first place.
    EXPECT_EQ(Model<ChapterModel>()->GetSelectHeroList(), (std::vector{kThird, kFourth}));
}

TEST_P(CampaignScreensTest, TheTeamsWindowNamesTheRuleOfTheDayBeforeThatOfThePass) {
    constexpr int kInPairs = 2104;  // the daily task
    // Ends with a tap on the third hero, which renews the advice but also changes the team. Across
    // the three calls he goes in, then, after the tap between them, in again, and at last out. The
    // checks below therefore see teams of three, two, three and two.
    const auto setTasks = [this](int ofDay, bool isPassDone) {
        Push(Msg::PlayerWarPassTasks{.Tasks = {MakeRef(Msg::WarPassTask{
                                         .TaskType = TaskKindId::WinWithoutTitan, .Args = {4}, .Done = isPassDone})}});
        Push(Msg::DailyTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kInPairs, .State = ofDay})}});
        Wait(0.3);
        TapHero(kThird);
    };
    GiveShipLevel(10);
    Begin();
    ChooseTeamFor(kCurrent);
    for (const int hero : {kMaren, kJoric}) TapHero(hero);
    setTasks(TaskState::Running, false);
    // Three heroes break the rule of pairs, which gives the first colour. After the next tap two
    // are left, and the same text takes the colour of a rule that is kept.
    EXPECT_EQ(TextOf("advice"), fmt::format("<color=#F1C15A>{}</color>", Word("Task.1513.Rule")));
    TapHero(kThird);
    EXPECT_EQ(TextOf("advice"), fmt::format("<color=#3FCF6A>{}</color>", Word("Task.1513.Rule")));
    setTasks(TaskState::Done, false);
    // With the daily task done, the rule of the pass moves up. Once that is done too, the last
    // check finds the general advice.
    EXPECT_EQ(TextOf("advice"), fmt::format("<color=#3FCF6A>{}</color>", Word("Task.1512.Rule")));
    setTasks(TaskState::Done, true);
    EXPECT_EQ(TextOf("advice"), Word("UI.LandFearedTroops"));
}

TEST_P(CampaignScreensTest, AWeakTeamLearnsWhatWouldRaiseItsPowerMost) {
    const auto hero = [](int id) { return Model<HeroModel>()->GetOwnHeroDataForId(id); };
    Begin();
    ChooseTeamFor(kCurrent);
    for (const int id : {kMaren, kJoric, kThird}) TapHero(id);
    EXPECT_TRUE(TextOf("wayToPower").starts_with(Word("UI.Growth.Train", {hero(kMaren)->GetHeroName()})));
    Tap("wayGo");
    WaitForWindow(UIName::UI_HeroInfo);
    const std::string growing = TextOf("heroName");
    Tap("right");
    EXPECT_NE(TextOf("heroName"), growing) << "the arrows lead to the other heroes";

    GiveHero(kFourth, 8);
    WaitUntil([&] { return hero(kFourth)->level == 8; }, "the hero's level");
    Back();
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    // The advice must name the member with the least combat value, and its gain is the difference
    // between the two heroes: a newcomer of 900 in place of a member of 600 would be worth 300.
    const auto weakest = std::ranges::min({hero(kMaren), hero(kJoric), hero(kThird)}, {}, &HeroData::GetCombateValue);
    const int gain = hero(kFourth)->GetCombateValue() - weakest->GetCombateValue();
    const std::string change = Word("UI.Growth.Replace", {hero(kFourth)->GetHeroName(), weakest->GetHeroName()});
    EXPECT_EQ(TextOf("wayToPower"), Word("UI.Growth.Power", {change, gain}));
    Tap("wayGo");
    // The button does what the text says: the newcomer is in once, the weakest is gone, and the
    // way to more power disappears.
    EXPECT_EQ(std::ranges::count(Slots(), kFourth), 1);
    EXPECT_EQ(std::ranges::count(Slots(), weakest->heroId), 0);
    EXPECT_FALSE(SceneObject::Find("wayGo")) << "the team is strong enough";
}

TEST_P(CampaignScreensTest, ADoubleTapTakesOnlyTheStepToPowerThatThePlayerHasRead) {
    constexpr int kFifth = 20005;
    Begin();
    GiveHero(kFourth, 4);
    GiveHero(kFifth, 3);
    Change([](server::Player& player) {  // without notes and equipment, nobody can grow
        for (const auto& [id, row] : ItemNewManager::Instance()->GetAllDataDict())
            if (const int count = server::Bag(player).Count(id); count > 0) server::Bag(player).Take(id, count);
    });
    Settle();
    // The boss lies beyond the current mission, so the window is opened directly instead of
    // through the map.
    UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {kBoss});
    Wait(1);
    for (const int id : std::vector(Model<ChapterModel>()->GetSelectHeroList())) TapHero(id);
    for (const int id : {kMaren, kJoric, kThird}) TapHero(id);
    // Counts the places held by the fourth and fifth heroes. Empty places hold 0 and the first
    // three have lower ids, so neither is counted.
    const auto newcomers = [] { return std::ranges::count_if(Slots(), [](int id) { return id >= kFourth; }); };
    TapTwice("wayGo");
    Wait(0.5);
    // Each of the two newcomers is a step of its own. If the second tap of the pair also counted,
    // it would take the next step at once and this would be 2.
    EXPECT_EQ(newcomers(), 1);
    Tap("wayGo");
    Wait(0.5);
    EXPECT_EQ(newcomers(), 2);
    // With both newcomers in the team and nothing to train with, no step is left in this window,
    // so the button leads back to the map.
    EXPECT_EQ(TextOf("wayToPower"), Word("UI.Growth.Missions"));
    Tap("wayGo");
    WaitForWindow(UIName::UI_Expedition);
}

TEST_P(CampaignScreensTest, TheFormerTeamComesFirstThenTheHighestLevelsFillIt) {
    Begin();
    GiveHero(kJoric, 9);
    // Stores a hero for the first place alone. He must come before the second hero, who has the
    // higher level but wasn't in the former team.
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::BattlHeroKey + std::string("0"), kThird);
    const auto proposed = ChooseTeamFor(kCurrent);
    // The expected order is the former member, then the hero of level 9, then the rest in the
    // order in which the model keeps them. The proposed team has to be the first three heroes of
    // the list on screen.
    std::vector<int> expected{kThird, kJoric}, shown;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
        if (id != kThird && id != kJoric) expected.push_back(id);
    for (const Value& hero : UIManager::GetCurrentUI()->GetComponentInChildren<LoopScrollRect>()->GetCurDataList())
        shown.push_back(hero.As<Ref<HeroData>>()->heroId);
    EXPECT_EQ(shown, expected);
    EXPECT_EQ(proposed, std::vector(shown.begin(), shown.begin() + 3));
}

TEST_P(CampaignScreensTest, ANewHeroFightsInTheNextMissionUnlessTheTeamLosesByIt) {
    constexpr int kNewcomer = 20005, kNextNewcomer = 20006, kOfCombo = 20007;
    Begin();
    // Writes the former team as the game remembers it, one preference for each place, with the
    // keys ending in 0, 1 and 2.
    const auto enter = [](const std::vector<int>& team) {
        for (int slot = 0; const int hero : team)
            PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::BattlHeroKey + std::to_string(slot++), hero);
    };
    // Shows the new hero's card as the game would after a gain, closes it, and returns the team
    // proposed next. The client must have received him before the card can be opened with his
    // data. The team's window stays open, emptied, so a Back is needed before the next use.
    const auto welcome = [&](int hero) {
        GiveHero(hero);
        WaitUntil([&] { return bool(Model<HeroModel>()->GetOwnHeroDataForId(hero)); }, "the hero");
        UIManager::OpenPopupByName(UIName::UI_GetHeroShow, {Model<HeroModel>()->GetOwnHeroDataForId(hero)});
        WaitForWindow(UIName::UI_GetHeroShow);
        Back();
        return ChooseTeamFor(kCurrent);
    };
    // Level 1 against 20 makes the second hero the weakest, so his is the place that the newcomer
    // should take.
    for (const int hero : {kMaren, kJoric, kThird}) GiveHero(hero, hero == kJoric ? 1 : 20);
    enter({kMaren, kJoric, kThird});
    EXPECT_EQ(welcome(kNewcomer), (std::vector{kMaren, kNewcomer, kThird})) << "in place of the weakest";
    Back();
    GiveHero(kOfCombo, 1);
    // Again a hero of level 1 stands in the middle, but now the three form a combo. Replacing him
    // would cost more than the newcomer brings, so the former team stays.
    enter({kMaren, kOfCombo, kThird});
    EXPECT_EQ(welcome(kNextNewcomer), (std::vector{kMaren, kOfCombo, kThird})) << "these three are a combo";
}

TEST_P(CampaignScreensTest, ACloserTeamIsProposedInPlaceOfTheStrongestHeroes) {
    constexpr int kTamsin = 20015, kAmaya = 20021, kLate = 805;
    Begin();
    Msg::HeroInfo grown;
    // All five are equal in level, stars and quality, so a combo among them can tip the scales.
    for (const int id : {kMaren, kJoric, kThird, kTamsin, kAmaya})
        grown.heros.push_back(MakeRef<Msg::Hero>(Msg::Hero{.heroId = id, .level = 105, .star = 6, .qualityLevel = 14}));
    Change([&](server::Player& player) { player.Get<Msg::HeroInfo>() = grown; });
    Push(grown);
    Wait(1);
    UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {kLate});
    Wait(1);
    EXPECT_THAT(TextOf("wayToPower"), testing::HasSubstr(Word("UI.Growth.Combo", {Word("Combo.12")})));
    TakePicture("combo-proposed");
    Tap("wayGo");
    Wait(1);
    // Only the members matter here, not the order in which the button puts them in.
    EXPECT_THAT(Model<ChapterModel>()->GetSelectHeroList(), testing::UnorderedElementsAre(kMaren, kTamsin, kAmaya));
    EXPECT_THAT(TextOf("wayToPower"), testing::Not(testing::HasSubstr(Word("Hero.3")))) << "that would break the combo";
}

TEST_P(CampaignScreensTest, TheTitanCountsForTheMissionToWhichATaskLeadsIfHeCanFight) {
    constexpr int kWithTitan = 206;
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(kWithTitan);
    ASSERT_TRUE(mission->GetTitanInBattle());
    Begin();
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = kWithTitan; });
    Push(OnServer<Msg::ExpeditionList>());
    for (const int energy : {0, 100}) {
        // The titan alone has all the power that the mission needs. With energy 100 he counts and
        // the mission is found; with 0 he can't fight, and the search must not lead there.
        Push(Msg::TitanInfo{.level = 1, .energy = energy, .power = mission->GetNeedPower()});
        Wait(0.5);
        EXPECT_EQ(ChapterChooseHero::FindMissionForTeam() == kWithTitan, energy > 0) << energy;
    }
}

TEST_P(CampaignScreensTest, OnlyATeamThatLacksMoreThanALittlePowerIsWarned) {
    constexpr int kWithTitan = 206, kSecondNight = 202, kTooLittle = 200;
    const auto night = ExpeditionMissionManager::Instance()->GetDataByID(kSecondNight);
    EXPECT_FALSE(FightRules::IsStrongEnough(night->GetNeedPower() - kTooLittle, *night)) << "the night would be lost";
    const int advised = ExpeditionMissionManager::Instance()->GetDataByID(kWithTitan)->GetNeedPower();
    GiveShipLevel(12);
    Begin();
    for (const int share : {94, 96}) {
        const auto heroes = static_cast<int>(ChapterChooseHero::PowerOfBestTeam());
        // The titan fills up what the heroes lack, so the sum is 94 or 96 percent of the advised
        // power. With 10000 advised and heroes of 3000 he gets 6400, then 6600. The limit lies at
        // 95, so the first team is warned and the second isn't.
        const Msg::TitanInfo titan{.level = 1, .energy = 100, .power = advised * share / 100 - heroes};
        Change([&](server::Player& player) {
            player.Get<Msg::ExpeditionList>().curExpeditionId = kWithTitan;
            player.Get<Msg::TitanInfo>() = titan;
        });
        Push(OnServer<Msg::ExpeditionList>());
        Push(titan);
        Wait(0.5);
        UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {kWithTitan});
        Wait(1);
        Tap("ovrenBtn");
        Wait(0.5);
        EXPECT_EQ(Sees(Word("Btn.Confirm")), share < 95) << share;
        // After a warning two windows are left to close, the question and the team's window
        // beneath it. Without one there is nothing to go back from.
        for (int windows = share < 95 ? 2 : 0; windows > 0; --windows) Back();
    }
}

// Tasks lead to fights outside the campaign, also before the city is large enough for them.
TEST_P(CampaignScreensTest, AFightOutsideTheCampaignNamesTheShipThatItNeeds) {
    constexpr int kFight = 199;
    GiveShipLevel(7);
    Begin();
    // The window opens although the ship has level 7; the level that is needed is told at the tap
    // that would start the fight.
    EXPECT_TRUE(ChapterChooseHero::OpenFor(kFight));
    Wait(1);
    Tap("ovrenBtn");
    WaitFor("Main ship level 8 needed");
}

TEST_P(CampaignScreensTest, AHeroWhomATaskDemandsIsInTheTeamForThatBattleOnly) {
    constexpr int kNerin = 20005, kWinWithNerin = 3001;
    const auto setTask = [this](int state) {
        Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWinWithNerin, .State = state})}, .Chapter = 4});
    };
    Begin();
    // The levels are 20, 10 and 20, with the fourth hero at 5. The second hero is thus the weakest
    // of the usual team and the one who makes room.
    for (const int hero : {kMaren, kJoric, kThird}) GiveHero(hero, hero == kJoric ? 10 : 20);
    GiveHero(kFourth, 5);
    setTask(TaskState::Running);
    ChooseTeamFor(kCurrent);
    EXPECT_EQ(TextOf("advice"), Word("UI.LandFearedTroops")) << "she hasn't joined yet";
    Back();
    GiveHero(kNerin);
    EXPECT_EQ(ChooseTeamFor(kCurrent), (std::vector{kMaren, kThird, kNerin})) << "in place of the weakest";
    Back();
    setTask(TaskState::Taken);
    // Once the reward is taken, the task demands nobody, and the three highest levels are proposed
    // again.
    EXPECT_EQ(ChooseTeamFor(kCurrent), (std::vector{kMaren, kThird, kJoric}));
    Back();
    setTask(TaskState::Running);
    // Goes step by step instead of through ChooseTeamFor, which would empty the proposed team
    // before the battle.
    TapMission(kCurrent);
    Tap("challengeBtn");
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    Tap("ovrenBtn");
    WaitUntil([] { return bool(Model<ChapterModel>()->GetBattleData()); }, "the battle");
    EXPECT_EQ(Model<ChapterModel>()->GetSelectHeroList().back(), kNerin);
    // Nothing has been stored for the third place, which the demanded hero held in this battle.
    // Otherwise she would return as a member of the former team.
    EXPECT_EQ(PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::BattlHeroKey + std::string("2")), 0)
        << "the usual team stays";
}

// On a day on which only victories without the titan count, the titan stays at home where the heroes have won before.
TEST_P(CampaignScreensTest, ATeamKeepsTheRuleToWinWithoutTheTitanForThatBattleOnly) {
    constexpr int kWithoutTitan = 2106, kWonBefore = 204, kNew = 206;
    const auto setTask = [this](int state) {
        Push(Msg::DailyTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWithoutTitan, .State = state})}});
    };
    // Leaves the team's window open with no heroes in it, so a Back must follow before the next
    // mission can be chosen.
    const auto isTitanIn = [this](int mission) {
        ChooseTeamFor(mission);
        return SceneObject::Find("titanToggle")->GetComponent<Toggle>()->IsOn();
    };
    GiveShipLevel(12);
    Begin();
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = kNew; });
    Push(OnServer<Msg::ExpeditionList>());
    Push(Msg::TitanInfo{.level = 1, .energy = 100, .power = 30000});
    // The map was opened on the first chapter. It is opened anew so that it shows the second,
    // where the missions of this test lie.
    BackToMainScreen();
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(1);
    setTask(TaskState::Running);
    EXPECT_TRUE(isTitanIn(kNew)) << "the heroes alone are too weak";
    Back();
    EXPECT_FALSE(isTitanIn(kWonBefore));
    TapHero(kMaren);
    // One hero makes a weak team, and bringing the titan would help it most. The advice must not
    // suggest that, since it would break the rule of the day.
    EXPECT_NE(TextOf("wayToPower"), Word("UI.Growth.Power", {Word("UI.Growth.Titan"), 30000}));
    Tap("ovrenBtn");
    Tap("normalGroup");  // starts although the team is weak
    WaitUntil([] { return bool(Model<ChapterModel>()->GetBattleData()); }, "the battle");
    // The battle goes without the titan, but the player's own wish is kept apart from it and
    // remains as it was.
    EXPECT_FALSE(Model<ChapterModel>()->titanInBattle);
    EXPECT_TRUE(Model<ChapterModel>()->isTitanWanted) << "the next battle has another rule";
}

TEST_P(CampaignScreensTest, TheFightOfTheDayGrowsWithTheTeam) {
    constexpr int kNow = 301, kFirst = 201, kLacksStars = 203;
    const TaskGoal withoutTitan(TaskKindId::WinWithoutTitan, {1}), withAllStars(TaskKindId::WinAllStars, {1});
    Begin();
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = kNow; });
    Push(OnServer<Msg::ExpeditionList>());
    Wait(0.5);
    // Any won mission would serve the task, so a weak team is sent to the first of the chapter. At
    // level 60 the same search goes further, though it stays below the current mission.
    EXPECT_EQ(ChapterChooseHero::FindMissionForFight(withoutTitan), kFirst) << "the easiest for a weak team";
    for (const int hero : {kMaren, kJoric, kThird}) GiveHero(hero, 60);
    Wait(1);
    const int later = ChapterChooseHero::FindMissionForFight(withoutTitan);
    EXPECT_GT(later, kFirst);
    EXPECT_LT(later, kNow);
    const int easier = ChapterChooseHero::FindMissionForFight(withAllStars);
    EXPECT_GT(easier, kLacksStars);
    EXPECT_LT(easier, later) << "all stars take more power";
    // Works on a copy and pushes it to the client. From 201 up to the mission found before, all
    // but 203 now have three stars, so the task of winning all stars must lead to the one that
    // still lacks them.
    auto list = OnServer<Msg::ExpeditionList>();
    list.expeditions.clear();
    for (int mission = kFirst; mission <= later; ++mission)
        if (mission != kLacksStars)
            list.expeditions.push_back(MakeRef<Msg::Expedition>(Msg::Expedition{.id = mission, .star = {1, 1, 1}}));
    Push(list);
    Wait(0.5);
    EXPECT_EQ(ChapterChooseHero::FindMissionForFight(withAllStars), kLacksStars);
}

// The story's task for this mission names the hero. The team of three becomes stronger, as by a combo.
TEST_P(CampaignScreensTest, AHeroOfSpecialUseIsProposedAndStrengthensTheTeam) {
    constexpr int kWenna = 20008, kBunkers = 107, kTask = 3035;
    Begin();
    Push(
        Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kTask, .State = TaskState::Running})}, .Chapter = 2});
    const auto hasTask = [&] {
        return std::ranges::count(Model<TaskModel>()->GetStoryTaskList(), kTask, &Msg::TaskInfo::TaskId) > 0;
    };
    // The window makes its proposal as it opens, so the client must know the task by then.
    WaitUntil(hasTask, "the task");
    UIManager::OpenMenuUI(UIName::UI_ExpeditionChooseHero, {kBunkers});
    Wait(1);
    EXPECT_EQ(std::ranges::count(Slots(), kWenna), 1);
    EXPECT_THAT(TextOf("advice"), testing::HasSubstr(Word("Mission.107.Hero.8")));
    // The strengthening counts for each of the three heroes: 50 for one would show as "+ 150". The
    // sign after the number makes sure that it ends there and isn't the beginning of a longer one.
    EXPECT_THAT(TextOf("power"), testing::HasSubstr(fmt::format("+ {}<", 3 * FightRules::PowerByGuest())));
    Tap("ovrenBtn");
    // A weak team brings up a question first. It is confirmed only if it has come, so the test
    // doesn't depend on the exact power.
    if (TopWindow() != UIName::UI_ExpeditionChooseHero) Tap(Word("Btn.Confirm"));
    WaitUntil([] { return bool(Model<ChapterModel>()->GetBattleData()); }, "the battle");
    EXPECT_EQ(Model<ChapterModel>()->comboEffect[EffectId::HeroAttribute], FightRules::kAttributesByGuest);
}

TEST_P(CampaignScreensTest, TheTeamThatTheServerKnowsFights) {
    Begin();
    ChooseTeamFor(101);
    for (const int hero : {kMaren, kJoric}) TapHero(hero);
    // Keeps the answer back long enough for the player to tap a place in the team and press
    // Escape. The battle must still have both heroes, as they were when it was ordered.
    DelayServer(0.3);
    Tap("ovrenBtn");
    if (TopWindow() != UIName::UI_ExpeditionChooseHero) Tap(Word("Btn.Confirm"));
    Tap("chooseHeros");
    Press("Escape");
    WaitUntil([] { return bool(Model<ChapterModel>()->GetBattleData()); }, "the battle");
    EXPECT_EQ(Model<ChapterModel>()->GetSelectHeroList(), (std::vector{kMaren, kJoric}));
    EXPECT_EQ(Model<ChapterModel>()->GetMyTroopsData().at(1)->id, kJoric);
}

TEST_P(CampaignScreensTest, OneMoreAttemptIsPaidOnce) {
    Begin();
    UseUpAttempts();
    TapMission(kHard);
    Tap("challengeBtn");
    WaitFor(Word("Tips.PurchaseExpeditionTimes", {1}));
    Tap("ResourceImage");
    // The payment leads straight on to the team, with no second tap on the challenge.
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    EXPECT_EQ(CountSent(RouteName::BuyPveCount), 1);
}

TEST_P(CampaignScreensTest, AnOpenMissionHasTheAttemptsOfTheNewDay) {
    Begin();
    UseUpAttempts();
    TapMission(kHard);
    EXPECT_EQ(TextOf("remainTime"), Word("UI.RemainingChallenges", {0}));
    // The window stays open over the change of the day, so its text has to go from 0 to 3 by
    // itself.
    PassUntilHour(1);
    EXPECT_EQ(TextOf("remainTime"), Word("UI.RemainingChallenges", {3}));
}

TEST_P(CampaignScreensTest, WhoCanBuyNoMoreSweepsIsLedToTheNextVipLevel) {
    Begin();
    Change([](server::Player& player) {
        for (const auto& record : player.Get<Msg::ExpeditionList>().expeditions)
            record->count = 0, record->buyCount = 1;
        player.Push(player.Get<Msg::ExpeditionList>());
    });
    TapMission(kHard);
    Tap("moppingBtn");
    Tap("buyBtn");
    Tap(Word("Btn.UpgradeVIP"));
    WaitForWindow(UIName::UI_VIP);
    Wait(1);
    EXPECT_FALSE(SceneObject::Find("MoppingUp_win(Clone)"));
    EXPECT_EQ(CountSent(RouteName::BuyPveCount), 0);
}

TEST_P(CampaignScreensTest, SweepingGoesOnUntilHeIsTiredAndStrengthComesBack) {
    const int cost = 5;
    // Strength 11 pays for two sweeps at 5 each and leaves 1. The button first offers two;
    // afterwards it offers one, which he can't pay, so the tap opens the window for more strength.
    // The assertion below guards this sum against a change of the cost.
    Begin(2 * cost + 1);
    ASSERT_EQ(ExpeditionMissionManager::Instance()->GetDataByID(101)->GetCostStrength(), cost);
    TapMission(101);
    Tap("moppingBtn");
    Tap(Word("Btn.MoppingUpFewTimes", {2}));
    WaitFor(Word("UI.MoppingTimes", {2}));
    Wait(0.5);
    Tap("items");
    WaitForWindow(UIName::UI_ItemTips);
    Back();
    Wait(0.5);
    EXPECT_EQ(TextOf("tenTimes"), Word("Btn.MoppingUpOneTime"));
    Tap("tenTimes");
    WaitForWindow(UIName::UI_AddExpeditionEnergy_win);
    const int most = Model<PlayerInfoModel>()->GetStrengthData()->maxStrength;
    EXPECT_EQ(TextOf("SliderValue"), OvrenUtils::OutOf(1, most));
    // Passes the moment at which the next point is due. The open window must show the growth
    // without being opened again.
    Pass(400);
    EXPECT_NE(TextOf("SliderValue"), OvrenUtils::OutOf(1, most));
}

TEST_P(CampaignScreensTest, ASweepThatIsRefusedCanBeTriedAgain) {
    Begin();
    TapMission(101);
    Tap("moppingBtn");
    // The refusal holds for one request. The first sweep shows no results, and the same button
    // must work again for the second.
    RefuseNext(RouteName::SweepPve, server::Refusal("ErrorCode_NoAttempts").code);
    ExpectError("sweep pve error code===");
    Tap(Word("Btn.MoppingUpOneTime"));
    Settle();
    EXPECT_FALSE(Sees("scrollView/title"));
    Tap(Word("Btn.MoppingUpOneTime"));
    WaitFor("scrollView/title");
}

TEST_P(CampaignScreensTest, AfterTheLastAttemptTheNextHardMissionIsOneTapAway) {
    Begin();
    Change([](server::Player& player) {
        auto& list = player.Get<Msg::ExpeditionList>();
        list.expeditions.push_back(MakeRef<Msg::Expedition>(Msg::Expedition{.id = kBoss, .star = {1, 1, 1}}));
        list.curExpeditionId = kBoss + 1;
        // Two attempts for each record, so one tap on the button uses up a mission. The boss, 110,
        // is the next hard one after 105.
        for (const auto& record : list.expeditions) record->count = 2;
        player.Push(list);
    });
    TapMission(kHard);
    Tap("moppingBtn");
    EXPECT_FALSE(Sees("nextBtn"));
    Tap("tenTimes");
    Settle();
    Wait(1);
    // The second tap must not carry him past the boss. There he has attempts again, so the button
    // is gone, and the two orders below name 105 and then 110.
    TapTwice("nextBtn");
    Wait(1);
    EXPECT_FALSE(Sees("nextBtn"));
    Tap("tenTimes");
    Settle();
    const auto orders = Sent<Msg::SweepPve>(RouteName::SweepPve);
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_EQ(*orders[0], (Msg::SweepPve{.id = kHard, .count = 2}));
    EXPECT_EQ(*orders[1], (Msg::SweepPve{.id = kBoss, .count = 2}));
}

TEST_P(CampaignScreensTest, TheNextMissionIsOfferedOnlyAfterTheResultsOfThisOne) {
    Begin();
    Change([](server::Player& player) {
        auto& list = player.Get<Msg::ExpeditionList>();
        list.expeditions.push_back(MakeRef<Msg::Expedition>(Msg::Expedition{.id = kBoss, .star = {1, 1, 1}}));
        for (const auto& record : list.expeditions) record->count = 1;
        player.Push(list);
    });
    TapMission(kHard);
    Tap("moppingBtn");
    DelayServer(1);
    Tap("tenTimes");
    // The order must leave while the delay is still one second. Then the delay is lifted, so the
    // pushed list arrives before the answer to the sweep.
    Wait(0.1);
    DelayServer(0);
    Push(OnServer<Msg::ExpeditionList>());  // overtakes the answer
    Wait(0.5);
    // The client already knows that no attempt is left, but the results haven't been shown. The
    // button has to wait for them and not for the count alone.
    EXPECT_EQ(Model<ChapterModel>()->GetMissionChallengeCount(kHard, 0), 0);
    EXPECT_FALSE(Sees("nextBtn"));
    WaitFor("nextBtn");
}

TEST_P(CampaignScreensTest, ADoubleTapSweepsOnce) {
    Begin();
    TapMission(101);
    Tap("moppingBtn");
    WaitForWindow(UIName::UI_MoppingUp);
    // The answer is held back for 0.6 seconds so that the further taps fall into the time of
    // waiting. The second after them lets a wrongly sent order be counted.
    DelayServer(0.6);
    TapTwice("tenTimes");
    Tap(Word("Btn.WinOnce"));
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::SweepPve), 1) << "nor does a tap on the other button before the response";
}

TEST_P(CampaignScreensTest, StrengthThatComesBackLeavesASubscribersChoiceAlone) {
    // Strength 50 would pay for ten sweeps, so the two chosen below are the player's choice and
    // not the limit.
    Begin(50);
    Change([](server::Player& player) {
        player.Get<Msg::SubscribeInfo>().subscribeExpire = static_cast<int32_t>(player.Now()) + 24 * 3600;
    });
    TapMission(101);
    Tap("moppingBtn");
    WaitForWindow(UIName::UI_MoppingUp);
    for (int tap = 0; tap < 2; ++tap) Tap("+");
    // Strength grows meanwhile and the window is renewed. The number must stay at 2, both on the
    // button and in the order that is sent.
    Pass(400);
    EXPECT_EQ(TextOf("selectButton"), Word("Btn.MoppingUpFewTimes", {2}));
    Tap("selectButton");
    Settle();
    EXPECT_EQ(Sent<Msg::SweepPve>(RouteName::SweepPve).at(0)->count, 2);
}

// Nothing in the game opens it.
TEST_P(CampaignScreensTest, WhoIsAskedWhetherHeWantsToFightIsLedToTheMap) {
    Begin();
    Back();
    UIManager::OpenMenuUI("ConfirmForBattle");
    Tap("ConfirmForBattle(Clone)/Go");
    WaitForWindow(UIName::UI_Expedition);
}

TEST_P(CampaignScreensTest, ARestartGoesStraightOnToTheTeam) {
    Begin();
    Back();
    // The map reads this mark as it opens and goes on to the team for the given mission, 104. It
    // clears the mark, or later openings would skip the map as well.
    Model<ChapterModel>()->RestartBattleFlag = true;
    UIManager::OpenMenuUI(UIName::UI_Expedition, {kHard - 1});
    WaitForWindow(UIName::UI_ExpeditionChooseHero);
    EXPECT_FALSE(Model<ChapterModel>()->RestartBattleFlag);
    EXPECT_EQ(Model<ChapterModel>()->BattleExpeditionId, kHard - 1);
}

TEST_P(CampaignScreensTest, AMissingItemLeadsToTheMissionThatHasIt) {
    Begin();
    GiveShipLevel(20);
    Change([](server::Player& player) { player.Get<Msg::ExpeditionList>().curExpeditionId = 308; });
    // The new start loads the progress up to 308 and the larger ship, so that both missions below
    // are within reach.
    Restart();
    // One mission lies in the first chapter and one in the third, so the map has to turn to the
    // right land before it opens the details.
    for (const int mission : {103, 304}) {
        BackToMainScreen();
        BlockButtonModel::Action go;
        // This only finds the way and stores it in the action; nothing opens until the action is
        // run. The mission's id serves as the id of the source too.
        ASSERT_TRUE(BlockButtonModel::OpenItemSource(*ItemSourceManager::Instance()->GetDataByID(mission), go));
        go();
        WaitForWindow(UIName::UI_ExpeditionDetail);
        WaitFor(Word(ExpeditionMissionManager::Instance()->GetDataByID(mission)->GetBattleFieldName()));
    }
}

}  // namespace
