/*
 * Plays missions from the first touch to the result and checks what the player sees and hears and
 * what the server is told. A test enters or loads a mission through battle, acts by touches or
 * directly on units and bases, lets time pass by waiting, and then reads the screen, the sounds,
 * the camera or the messages sent. Razing a base is the short way to an end: the player's own for
 * a defeat, that of the husks for a victory. Tests of aiming call Surround first, which halts the
 * battle and sets the hero whom the later steps use.
 */
#include "battle/field/looks/ActionEffectConfig.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/UseSkill.h"
#include "core/AudioManager.h"
#include "engine/render/MeshRenderer.h"
#include "engine/tests/Flick.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "gds/FightSkill.h"
#include "gds/ServerConfig.h"
#include "gds/TitanLevelUp.h"
#include "hero/campaign/ChapterModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/MapRules.h"
#include "server/city/City.h"
#include "social/mail/MailData.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"
#include "tests/support/HallPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

namespace {

constexpr int kMaren = 20001, kTeodric = 20002, kIlka = 20003, kNerin = 20005, kJoric = 20007, kZora = 20014,
              kMirembe = 20019;
constexpr int kPlayers = 1, kHusks = -1;  // the sides

class MissionTest : public GameTest {
protected:
    // Waits only until some report has been sent and then takes the newest. After a second battle
    // in one test the wait ends at once, because the first report still counts, so such a test
    // must wait for the second result itself before it calls this.
    Ref<Msg::EndPve> Report() {
        WaitUntil([&] { return CountSent(RouteName::EndPve) > 0; }, "the report");
        return Sent<Msg::EndPve>(RouteName::EndPve).back();
    }
    // The blow is larger than the 5e8 health that one test gives the husks' base, so a single call
    // brings down even that one.
    static void Raze(BattleBuildingController& base) { base.Damage({.damage = 1e9f}); }

    // Stops all units and places one at each of these positions, relative to the first hero.
    std::vector<Handle<UnitController>> Surround(int group, const std::vector<Vector3>& places) {
        // An empty list of places is useful too: the battle still halts and hero is still set. The
        // battle has to end before the units come, or they would walk off or fight and their
        // offsets from the hero would no longer hold.
        battle.field->EndBattle = true;
        hero = battle.field->GetUnitManager()->AttackUnitList().front();
        hero->StopMove();
        std::vector<Handle<UnitController>> units;
        for (const Vector3 place : places) {
            // The same kind of unit serves both sides, since the group alone decides whom it
            // belongs to. The units come back in the order of the places, and callers rely on that
            // to tell the one inside an area from the one outside.
            units.push_back(battle.field->InitArmyUnit(
                {.id = 12105, .count = 1}, {group, battle.field->mEnemyGo, hero->Owner().Position() + place}));
        }
        Wait(2.2);
        return units;
    }
    // A unit that shines carries one more material, at the end of its list. A soldier with two
    // materials is therefore tinted and the second one holds the colour, while a hero with two has
    // only the usual ones and gives nullopt.
    static std::optional<Color> TintOf(const Handle<UnitController>& unit) {
        const auto& materials = unit->GetComponentInChildren<SkinnedMeshRenderer>()->Materials();
        const size_t usual = unit->isHero ? 2 : 1;  // heroes also have a bright outline
        if (materials.size() <= usual) return std::nullopt;
        return materials.back()->values.Get<Color>("_MainTex_Color");
    }

    // Returns whether the unit's figure stands between the cards and the upper edge of the screen.
    static bool IsInView(const BaseUnitController& unit) {
        // Viewport coordinates run from 0 to 1 and y counts from the lower edge, so the larger
        // margin of 0.24 is the strip where the cards lie.
        const Vector3 seen = Camera::Main()->WorldToViewport(unit.FigurePosition());
        return seen.x > 0.05f && seen.x < 0.95f && seen.y > 0.24f && seen.y < 0.9f;
    }

    BattlePlayer battle{*this};
    // Empty until Surround or the test itself sets it.
    Handle<UnitController> hero;
};

// ---- The end of a mission ----

TEST_F(MissionTest, APlayerLandsHisTroopsWinsAndStandsBeforeTheNextMission) {
    battle.Enter({kMaren, kJoric});
    // A reference and not a copy, so that the wait below sees the list grow when the troops land.
    const auto& own = battle.field->GetUnitManager()->AttackUnitList();
    battle.Pull(battle.MiddleOf(*battle.screen->SoliderLanders()[0]), {6, 0, 6});
    battle.Lift();
    EXPECT_EQ(battle.screen->GetCurrentEnergyNum(), 2);
    // The two heroes are in the list from the start, so six units mean that the card has brought
    // four soldiers.
    WaitUntil([&] { return own.size() == 6; }, "the troops");
    EXPECT_LT(glm::distance(own.back()->Owner().Position(), Vector3(6, 0, 6)), 0.5f);

    patience = 120;  // as long as a battle
    // The condition does work as well: each time it is asked, it lands whatever card is ready, and
    // only then looks for the conversation. This keeps troops coming for as long as the battle
    // lasts.
    const auto landAll = [this] {
        for (const auto& card : battle.screen->SoliderLanders())
            if (card->Candown->IsActive()) card->JoinBattle();
        return Sees("Skip");
    };
    WaitUntil(landAll, "the conversation after the victory");
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName(AudioManager::BattleWon));
    Tap("Skip");
    // The card pulled onto the field at the beginning was the player's first deed, so it has to
    // lead the list of actions.
    EXPECT_EQ(Report()->actions.at(0)->actionType, Msg::PveActionType::CallSoldier);
    WaitFor("BattleReward_cell(Clone)");
    Tap("Continue");
    WaitFor("The landing field");
    EXPECT_EQ(Model<ChapterModel>()->GetCurrentExpeditionId(), 102);
    EXPECT_GT(Model<ChapterModel>()->CountStars(101), 0);
}

TEST_F(MissionTest, AMissionThatIsWonAlreadyTellsItsStoryOnNoNewDevice) {
    constexpr int kWon = 101;
    Start();
    // One star for mission 101, with 102 as the current one, makes 101 a mission that has been won
    // before, although this device has never shown its story.
    Push(Msg::ExpeditionList{.expeditions = {MakeRef(Msg::Expedition{.id = kWon, .star = {1, 0, 0}})},
                             .curExpeditionId = kWon + 1});
    Wait(1);
    battle.Load(kWon, {kMaren});  // the fight begins by itself
    EXPECT_FALSE(Sees("Skip"));
}

TEST_F(MissionTest, CardsAndSkillsThatCostTooMuchSoundRefused) {
    battle.Enter({kMaren});
    const auto& cards = battle.screen->SoliderLanders();
    const auto isLit = [](const auto& card) { return card->Candown->IsActive(); };
    while (std::ranges::any_of(cards, isLit)) (*std::ranges::find_if(cards, isLit))->JoinBattle();
    // Read after the loop above has landed every card that could be paid for. From here on no card
    // is lit, so the last one in the row is sure to be too dear.
    const int energy = battle.screen->GetCurrentEnergyNum();
    ASSERT_FALSE(cards.empty());
    battle.Put(TouchPhase::Began, BattlePlayer::MiddleOf(*cards.back()));
    battle.Lift();
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnGraySound));
    // Energy may grow by itself in the meantime, so the check allows more but not less.
    EXPECT_GE(battle.screen->GetCurrentEnergyNum(), energy) << "nobody has landed";
    // The first refusal has to fade away before the skill is tried, or its sound would pass for
    // that of the second.
    Wait(0.5);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnGraySound));
    battle.Put(TouchPhase::Began, battle.SkillOf(0));
    battle.Lift();
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnGraySound));
}

TEST_F(MissionTest, ADefeatWithoutTroopsLeftDoesNotAskForMore) {
    battle.Enter({kMaren, kIlka, kJoric});
    const auto& cards = battle.screen->SoliderLanders();
    ASSERT_FALSE(cards.empty());
    Model<ChapterModel>()->GetBattleData()->waitJoinTroop.clear();  // troops that would take the place of landed ones
    const auto isAboard = [](const auto& card) { return !card->IsLanded(); };
    // The limit of 100 makes the test fail instead of running forever if a card stays aboard. The
    // card is searched for anew each time, because the one landed before no longer matches.
    for (int landed = 0; std::ranges::any_of(cards, isAboard); ++landed) {
        ASSERT_LT(landed, 100);
        (*std::ranges::find_if(cards, isAboard))->JoinBattleInNewPlay(battle.field->GetLanderPosition());
        Wait(1);
    }
    // Enters a skill among the player's actions without casting one.
    battle.screen->AddBattleAction(Msg::PveActionType::Skill, kMaren);
    Raze(*battle.field->attackBase);
    WaitFor(Word("Battle.NoTroopsLeft"));
}

TEST_F(MissionTest, AHeroAsksAPlayerWhoDoesNothingForTroops) {
    battle.Enter({kMaren});
    // The eight quiet seconds are counted from a full bar. The request must be missing at their
    // end and come later, so the test fails both if the hero is impatient and if she stays silent.
    WaitUntil([&] { return battle.screen->GetCurrentEnergyNum() == Battle::kMaxEnergy; }, "full energy");
    Wait(8);
    const std::string request = Word("Battle.AskForTroops", {"Maren Voss"});
    EXPECT_FALSE(Sees(request));
    WaitFor(request);
    Raze(*battle.field->attackBase);
    WaitFor(Word("Battle.BaseFell"));
}

TEST_F(MissionTest, ADefeatCountsTheBeatenHusks) {
    battle.Enter({kMaren});
    const auto& husks = battle.field->GetUnitManager()->DefenderUnitList();
    // Calls in all the waves at once, one for each team of the mission, so that every husk can be
    // beaten without playing through the battle.
    for (int wave = 0; wave < Model<ChapterModel>()->GetDefenderTeamCount(); ++wave) battle.field->LoadDefenderTroops();
    Wait(2);
    // Walks over a copy, because a death may change the list, and skips handles that are empty.
    for (const auto& husk : std::vector(husks))
        if (husk) husk->FighterDie();
    // One landing is entered for each card, though nobody lands, so that the hint after the defeat
    // is not about cards left unused.
    for (const auto& card : battle.screen->SoliderLanders())
        battle.screen->AddBattleAction(Msg::PveActionType::CallSoldier, card->BattleUnit()->id);
    Raze(*battle.field->attackBase);
    WaitFor(Word("Battle.FreePlace"));
    // The walls are untouched here, so the beaten waves alone make up this half of the way.
    EXPECT_EQ(TextOf("wayText"), "50% of the way to victory");
}

TEST_F(MissionTest, AfterADefeatHeTriesAgainAndGivesUp) {
    battle.Enter({kMaren, kIlka, kJoric});
    const auto walls = battle.field->defenderBase;
    // A quarter of the health is left, so three quarters are gone, which is the 75% that the
    // defeat screen has to show below.
    walls->health = walls->maxHealth / 4;
    Raze(*battle.field->attackBase);
    WaitFor(Word("Battle.BaseFell"));
    EXPECT_EQ(TextOf("wayText"), "75% of the way to victory");
    // The finger comes down in the moment the button appears, as it would if the player had been
    // reaching for a card in the same place. The second that follows gives a wrongly accepted
    // touch time to take the screen away.
    battle.Put(TouchPhase::Began, Vector2(Find("Try again")->Position()));
    battle.Lift();
    Wait(1);
    EXPECT_TRUE(Sees("Try again")) << "that was meant for a card, which has just lain there";
    WaitUntil([] { return !!AudioManager::GetSoundPlayLogicByName("bgm_war_lost"); }, "the music after a defeat");
    Tap("Try again");
    // The tests here expect 2 for a base that has fallen, 3 when the time has run out and 4 for a
    // battle given up.
    EXPECT_EQ(Report()->result, 2);
    // The screen of the first battle has to be gone before the music is judged, or the checks
    // below would still hear the first try.
    WaitUntil([&] { return !battle.screen; }, "the end of the first try");
    Wait(6);
    EXPECT_GT(AudioManager::GetSoundPlayLogicByName(AudioManager::PVEBGSoundName)->GetVolume(), 0);
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName("bgm_war_lost"));
    // This first Give up only opens the window, and time stands still behind it. The second one,
    // inside the window, ends the battle.
    for (const char* step : {"II", "Give up"}) Tap(step);
    WaitForWindow(UIName::UI_BattleSetting_win);
    EXPECT_EQ(Clock::TimeScale(), 0) << "nobody fights while he makes up his mind";
    // The slow answer leaves a gap between giving up and the result. The pause button is pressed
    // in that gap, and it must not stop the time again, which would leave the result screen
    // frozen.
    DelayServer(1);
    Tap("Give up");
    Tap("II");
    WaitFor("Defeat");
    DelayServer(0);
    // This is the second report of the test. The wait for the defeat above makes sure that it has
    // been sent, since the one from the first try would satisfy Report as well.
    EXPECT_EQ(Report()->result, 4);
    EXPECT_EQ(Clock::TimeScale(), 1) << "nothing stops it once it is over";
    // Warnings of attacks are held back as long as the result is on the screen, and leaving by any
    // of its buttons has to release them.
    EXPECT_TRUE(Model<RaderModel>()->GetIsIgnore());
    Tap("Train heroes");
    EXPECT_FALSE(Model<RaderModel>()->GetIsIgnore()) << "he hears of attacks again, whichever way he leaves";
}

TEST_F(MissionTest, AfterACallForHeroesBackLeadsToTheNextTry) {
    battle.Enter({kMaren});
    Raze(*battle.field->attackBase);
    WaitFor("Find heroes");
    Wait(1);
    Tap("Find heroes");
    WaitForWindow(UIName::UI_Gacha);
    Wait(2);
    // The way back must not end in the city: the player came from a lost mission and should find
    // the window from which he can try it again.
    Tap("backBtn");
    WaitForWindow(UIName::UI_Expedition);
}

TEST_F(MissionTest, AGuideWaitsUntilTheSoundOfADefeatHasBeenHeard) {
    constexpr int kLesson = 1501;  // of this mission
    Change([](server::Player& player) { player.Get<Msg::GuidTypeData>().guidType = {kLesson}; });
    GiveHero(kMaren, 10);
    Start();
    Ask<Msg::Result>(RouteName::StartPve, Msg::StartPve{.expeditionId = 101, .heros = {kMaren}});
    battle.Load(101, {kMaren});
    Raze(*battle.field->attackBase);
    WaitFor("Defeat");
    // Together the two waits fix the moment: no lesson two seconds after the defeat appears, but a
    // lesson after three and a half.
    Wait(2);
    EXPECT_FALSE(Sees("Skip"));
    Wait(1.5);
    EXPECT_TRUE(Sees("Skip"));
}

TEST_F(MissionTest, WhoGivesUpBeforeItBeginsHasLost) {
    battle.EnterCountDown({kMaren});
    for (const char* step : {"II", "Give up"}) Tap(step);
    WaitForWindow(UIName::UI_BattleSetting_win);
    Tap("Give up");
    WaitFor("Defeat");
    // Long enough for a countdown that went on behind the result to reach its end. It would then
    // report a start, which the count of zero rules out.
    Wait(5);
    EXPECT_EQ(CountSent(RouteName::StartBattle), 0);
    EXPECT_EQ(Report()->result, 4);
}

TEST_F(MissionTest, TimeRunsOutHalfASecondBeforeItsLastWholeOne) {
    battle.Enter({kMaren, kIlka, kJoric});
    const double start = Clock::GameTime();
    // Neither base can fall with this much health, so only the clock can end the battle. The
    // handles in the list are copies, but they lead to the same two buildings.
    for (const auto& base : {battle.field->attackBase, battle.field->defenderBase})
        base->health = base->maxHealth = 1e9f;
    // With a tenth of a second for each frame the long battle takes fewer steps, and the tolerance
    // of 0.25 below still covers two frames.
    frameTime = 0.1f;
    patience = 200;
    WaitFor("×2");
    // The sign comes 60 seconds before the end, 79.5 against 139.5 seconds.
    EXPECT_NEAR(Clock::GameTime() - start, 79.5, 0.25);
    WaitUntil([&] { return battle.field->EndBattle; }, "the end");
    EXPECT_NEAR(Clock::GameTime() - start, 139.5, 0.25);
    WaitFor(Word("Battle.TimeIsUp"));
    EXPECT_EQ(Report()->result, 3);
    // The report gives whole seconds, so an end after 139.5 seconds is told as 140.
    EXPECT_EQ(Report()->duringTime, 140);
}

// A lesson that waits for a touch takes none before.
TEST_F(MissionTest, TheBackKeyEndsThePauseAndLeavesTheResultButNoBattle) {
    battle.Enter({kMaren});
    Tap("II");
    ASSERT_EQ(Clock::TimeScale(), 0);
    // The first press ends the pause. The second finds a running battle and must neither pause it
    // again nor leave it, so both rounds expect the same state.
    for (int press = 0; press < 2; ++press) {
        Press("Escape");
        Wait(0.6);
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_TRUE(UIManager::CurrentUIBattle());
    }
    Raze(*battle.field->attackBase);
    WaitFor("Defeat");
    Press("Escape");
    WaitUntil([&] { return !battle.screen; }, "the way home");
}

TEST_F(MissionTest, NewsOfTheCityWaitsForTheEndOfTheMission) {
    // The sounds of a won and a lost battle are among them because the two marches pushed below
    // end one each way, and neither may be taken for the result of the mission.
    constexpr std::string_view kNews[] = {AudioManager::Alarm, AudioManager::BattleWon, AudioManager::BattleLost,
                                          "letter_arrives", "march_returns"};
    const auto isHeard = [](std::string_view sound) { return !!AudioManager::GetSoundPlayLogicByName(sound); };
    battle.Enter({kMaren});
    Push(Msg::PushWorldMarchBattle{.result = 0,
                                   .desType = MapRules::City,
                                   .point = MakeRef<Msg::WPoint>(),
                                   .attackType = 2,
                                   .attackName = "Bram"});
    Push(Msg::PushWorldMarchBattle{.result = 1, .point = MakeRef<Msg::WPoint>(), .attackType = 1});
    Push(Msg::Mail{.Id = "news", .MailType = MailTypeSystem});
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    Push(Msg::RaderInfo{.raderType = 1, .starTime = now, .needTime = 3000, .marchId = "a"});
    Push(Msg::RaderInfo{.raderType = 4, .starTime = now, .needTime = 3000, .marchId = "b"});
    // All the news has been pushed by now, and the fight still goes on without a sound of it.
    EXPECT_TRUE(std::ranges::none_of(kNews, isHeard));
    Raze(*battle.field->attackBase);
    WaitFor("Defeat");
    Press("Escape");
    WaitUntil([&] { return isHeard(AudioManager::Alarm); }, "the alarm");
    // Other windows may open on the way home, so this goes back once a second until the city's own
    // view is there.
    while (!UIManager::CurrentUI()) {
        Wait(1);
        Back();
    }
    WaitFor("Our defence has fallen");
}

TEST_F(MissionTest, APausedBattleGetsItsConnectionBack) {
    battle.Enter({kMaren});
    Tap("II");
    // With a time scale of zero, anything that counts scaled time stands still. The connection
    // therefore has to come back without the help of such a timer.
    ASSERT_EQ(Clock::TimeScale(), 0);
    StopServer();
    Wait(0.5);
    StartServer();
    WaitUntilOnline();
}

TEST_F(MissionTest, AVictoryWithoutAConnectionIsReportedOnceItIsBack) {
    battle.Enter({kMaren});
    // The player's base must outlast the 45 seconds below. The other base gets half as much
    // health: enough to survive the soldiers, but less than the single blow of 1e9 that Raze
    // deals.
    battle.field->attackBase->health = 1e9f;
    battle.field->defenderBase->health = 5e8f;
    StopServer();
    // Far longer than a short break of the connection, so that a notice shown during the fight
    // would have appeared by now.
    Wait(45);
    EXPECT_FALSE(Sees(Word("Tips.ReConnect"))) << "he is fighting, and needs none for it";
    Raze(*battle.field->defenderBase);
    Wait(2);  // the base falls in slow motion first
    EXPECT_FALSE(Sees("Defeat"));
    EXPECT_TRUE(Sees(Word("Tips.Waiting"))) << "or the battle would stand still without a word";
    patience = 40;
    WaitFor(Word("Tips.ReConnect"));
    StartServer();
    WaitUntilOnline();
    Tap("Skip");
    WaitFor("Victory");
    // A second break after the victory tempts the game to send its report again. The count below
    // has to stay at one all the same, or the mission would be reported twice.
    CutConnection();
    WaitUntilOnline();
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::EndPve), 1);
    EXPECT_EQ(Model<ChapterModel>()->GetCurrentExpeditionId(), 102);
}

TEST_F(MissionTest, HeroesWhoHaveFallenCheerAfterTheVictory) {
    battle.Enter({kMaren});
    Wait(3);
    const auto maren = battle.field->GetHeroControllerForId(kMaren);
    // She dies before the base falls, so the victory has to raise her again. The report must still
    // list the heroes as they were at the end of the fight, which leaves it empty.
    maren->FighterDie();
    battle.field->defenderBase->Damage({.damage = 1e9f});
    EXPECT_TRUE(maren->IsLive()) << "she would speak lying on the ground";
    Tap("Skip");
    WaitFor("Victory");
    Wait(1);
    EXPECT_TRUE(Sent<Msg::EndPve>(RouteName::EndPve).at(0)->heros.empty()) << "she has fallen all the same";
    // The feet are enough here, for only the horizontal place counts: she has to stand near the
    // middle of the picture.
    const Vector3 seen = Camera::Main()->WorldToViewport(maren->Owner().Position());
    EXPECT_TRUE(maren->IsLive() && maren->Owner().IsActiveInScene());
    EXPECT_NEAR(seen.x, 0.5, 0.1);
    WaitUntil([] { return !!AudioManager::GetSoundPlayLogicByName("voice_warm_cheers"); }, "her cheer");
}

TEST_F(MissionTest, ABossHasMusicOfItsOwnAtFirstAndInTheLastRematchOfAWeek) {
    constexpr int kChapterEnd = 110, kRematch = 171, kLastRematch = 288;
    const auto isHeard = [](std::string_view sound) { return !!AudioManager::GetSoundPlayLogicByName(sound); };
    Start();
    battle.Load(kChapterEnd, {});
    EXPECT_TRUE(isHeard("bgm_war_bones"));
    const auto boss = battle.field->GetUnitManager()->GetEnemyGoal();
    EXPECT_FALSE(isHeard("boss_growls"));
    // No hero was brought along, so the boss is named as his own attacker. The blow of 1 only has
    // to be felt, not to hurt him much.
    boss->Damage({.damage = 1, .attacker = boss});
    EXPECT_TRUE(isHeard("boss_growls"));
    // Each mission gets a fresh start, so that the music heard belongs to it and not to the battle
    // before.
    Restart();
    battle.Load(kRematch, {});
    EXPECT_TRUE(isHeard("bgm_war_2"));
    Restart();
    battle.Load(kLastRematch, {});
    EXPECT_TRUE(isHeard("bgm_war_bones"));
}

TEST_F(MissionTest, TheMusicAnnouncesTheVictoryOnceHalfOfTheLastWaveIsBeaten) {
    Start();
    battle.Load(101, {kMaren});
    // Beats each part-th husk, counted from the first: 1 takes all of them, 2 takes half. Of six
    // husks, 2 hits numbers 0, 2 and 4. The list is copied, since the blows may change it during
    // the loop.
    const auto beat = [this](int part) {
        const auto husks = battle.field->GetUnitManager()->DefenderUnitList();
        for (size_t i = 0; i < husks.size(); i += part)
            if (husks[i] && husks[i]->IsLive()) husks[i]->Damage({.damage = 1e9f});
        Wait(2);
    };
    // Every second fight with a piece has other music for a near victory.
    const auto isHeard = [] {
        // Whichever of the two pieces this battle has plays along silently from the start, so the
        // volume tells whether it is heard and not its mere existence.
        const auto tune = AudioManager::GetSoundPlayLogicByName("bgm_war_2_winning");
        return (tune ? tune : AudioManager::GetSoundPlayLogicByName("bgm_war_2_rising"))->GetVolume() > 0;
    };
    // Earlier waves may be beaten completely without the tune. Once the count is three the last
    // wave is on the field, and then half of it is enough.
    while (battle.screen->currentEnemyCount() < 3) {
        beat(1);
        EXPECT_FALSE(isHeard());
    }
    beat(2);
    WaitUntil(isHeard, "the tune, which begins with a bar of the music");
}

TEST_F(MissionTest, TheMusicTellsThatMostHeroesHaveFallen) {
    Start();
    battle.Load(101, {kMaren});
    const auto isHeard = [] { return AudioManager::GetSoundPlayLogicByName("bgm_war_2_losing")->GetVolume() > 0; };
    // The track of a losing fight is there but silent. Waiting for real fighting shows that a
    // fight alone does not raise it and that the fallen heroes do.
    WaitUntil([&] { return battle.field->CountFighters() > 0; }, "a fight");
    EXPECT_FALSE(isHeard());
    for (const auto& unit : battle.field->GetUnitManager()->AttackUnitList())
        if (unit->isHero) unit->Damage({.damage = 1e9f});
    WaitUntil(isHeard, "the music of a fight that is being lost");
}

TEST_F(MissionTest, StarsAreHeardOnlyAfterTheVictory) {
    const auto isHeard = [] { return !!AudioManager::GetSoundPlayLogicByName("star_lands"); };
    battle.EnterCountDown({kMaren});
    // Looks 15 times in one and a half seconds, because a short sound could slip through a single
    // check.
    for (int i = 0; i < 15; ++i) {
        EXPECT_FALSE(isHeard());
        Wait(0.1);
    }
    battle.WaitForFight();
    Wait(3);
    battle.field->defenderBase->Damage({.damage = 1e9f});
    Tap("Skip");
    WaitUntil(isHeard, "a star");
}

TEST_F(MissionTest, ABattleThatWasMadeToRunFasterIsLost) {
    battle.Enter({kMaren});
    // Only the clock of the game is sped up. The husks' base falls as in any victory, and yet the
    // report has to name a defeat.
    Clock::SetTimeScale(6);
    Wait(2);
    Raze(*battle.field->defenderBase);
    EXPECT_EQ(Report()->result, 2);
}

TEST_F(MissionTest, ARefusedReportLeavesTheScreenBehindTheDefeat) {
    battle.Enter({kMaren});
    // The server turns down the next report with error 1. The player has won on the field but sees
    // a defeat, with the text of that error as the reason.
    RefuseNext(RouteName::EndPve, 1);
    Raze(*battle.field->defenderBase);
    WaitFor("Defeat");
    EXPECT_EQ(TextOf("defeatReason"), OvrenUtils::GetErrorText(1));
    EXPECT_TRUE(battle.screen->Owner().FindInside("bottomGo")->IsActive());
}

// ---- Cards and energy ----

TEST_F(MissionTest, TroopsThatTheHusksFearAreMarked) {
    constexpr int kSages = 10201;  // the first husks of the third mission fear them
    Start();
    battle.Load(103, {kMaren});
    WaitUntil([&] { return battle.screen->currentEnemyCount() == 1; }, "the first husks");
    Wait(1.1);
    // Tests both directions: the card of the feared troops needs the sign, and all others must be
    // without it. The id is printed to show which card was wrong.
    for (const auto& card : battle.screen->SoliderLanders())
        EXPECT_EQ(card->fearedSign->IsActive(), card->BattleUnit()->id == kSages) << card->BattleUnit()->id;
}

TEST_F(MissionTest, ACardWaitsForEnergy) {
    GiveHero(kMaren, 10);
    Start();
    battle.Load(102, {kMaren});
    const auto first = battle.screen->SoliderLanders()[0], second = battle.screen->SoliderLanders()[1];
    // The card is pulled out to the field and carried back to its own place before the finger
    // lifts. Nothing may land or be paid for, and the marker on the ground and the hold on the
    // camera must be gone as well.
    battle.Pull(battle.MiddleOf(*first), {6, 0, 0});
    battle.Put(TouchPhase::Moved, battle.MiddleOf(*first));
    battle.Lift();
    EXPECT_EQ(battle.screen->GetCurrentEnergyNum(), 5) << "back on the card he has changed his mind";
    EXPECT_FALSE(battle.field->attackWalkPosition->IsActive() || CameraController::Instance()->PauseUpdateFlag);

    Tap(battle.MiddleOf(*first));
    // Paying for the first card leaves too little for the second, so the tap that follows is
    // refused. The five units counted below are the hero and four soldiers of the first card. Had
    // the second card been taken, there would be more.
    EXPECT_FALSE(second->Candown->IsActive());
    Tap(battle.MiddleOf(*second));
    Wait(1.6);
    EXPECT_TRUE(second->Candown->IsActive());
    EXPECT_EQ(battle.field->GetUnitManager()->AttackUnitList().size(), 5u);

    WaitUntil([&] { return battle.screen->GetCurrentEnergyNum() == 10; }, "a full bar");
    battle.screen->ReduceEnergy(6);
    // The bar was full at 10 and 6 are paid, but the number reads 3 until the next frame and 4
    // after it.
    EXPECT_EQ(battle.screen->GetCurrentEnergyNum(), 3);
    Step();
    EXPECT_EQ(battle.screen->GetCurrentEnergyNum(), 4);
}

TEST_F(MissionTest, ReservesTakeTheCardOfLandedTroops) {
    GiveHero(kIlka, 10);
    Start();
    battle.Load(201, {kIlka});
    // Holds the card itself, which stays in its place while the troops on it change.
    const auto troops = battle.screen->SoliderLanders()[0];
    const int first = troops->BattleUnit()->id;
    Tap(battle.MiddleOf(*troops));
    Wait(1.5);
    EXPECT_NE(troops->BattleUnit()->id, first);
}

TEST_F(MissionTest, HeroesTroopsAndTheTitanComeByTheirCards) {
    GiveHero(kIlka, 10);
    GiveBuilding(HallPlayer::kHangarPlot, BuildType::Assembly);  // wakes the titan
    Start();
    Change([](server::Player& player) {
        const auto& piece = player.Get<Msg::TitanInfo>().Equips.at(0);
        piece->isUse = true;
        // The values are in ten-thousandths: 2000 adds 20% to the attack and 5000 adds 50% to the
        // health. These are the factors 1.2 and 1.5 expected further down.
        piece->effects = {MakeRef<Msg::TitanEquipEffectData>(EffectId::TitanPveAttack, 2000),
                          MakeRef<Msg::TitanEquipEffectData>(EffectId::TitanPveHp, 5000)};
        // Has to follow the change of the piece, because the sums are formed from the effects it
        // carries at this moment.
        server::City(player).SumEffects();
    });
    // Must be set before the mission loads, so that the titan gets a card.
    Model<ChapterModel>()->titanInBattle = true;
    battle.Load(503, {kIlka});
    const auto heroCard = battle.screen->HeroBattleLanders()[0], troops = battle.screen->SoliderLanders()[0];
    const auto titan = battle.screen->Owner().FindInside("titanParent")->GetComponentInChildren<BattleLander>();
    // The titan is not ready this early, so the tap should do nothing. It is made on purpose, and
    // the list of actions at the end shows that it was not counted.
    Tap(battle.MiddleOf(*titan));
    Tap(battle.MiddleOf(*heroCard));
    Wait(5.5);
    EXPECT_TRUE(heroCard->Skill->IsActive());
    Tap(battle.MiddleOf(*troops));
    Wait(1.5);

    patience = 30;
    EXPECT_TRUE(Sees("titanParent/reliveTime")) << "he is on his way";
    WaitUntil([&] { return titan->Candown->IsActive(); }, "the titan");
    EXPECT_FALSE(Sees("titanParent/reliveTime"));
    EXPECT_EQ(TextOf("battleTime"), "01:40");
    Tap(battle.MiddleOf(*troops));  // here each card lands only once
    Tap(battle.MiddleOf(*titan));
    Wait(3);
    // He stands on the field already, so a second tap must not call him again.
    Tap(battle.MiddleOf(*titan));
    Wait(2);
    WaitUntil([] { return bool(SceneObject::FindComponent<ActionEffectConfig>()); }, "the dust of his steps");
    WaitUntil([] { return !CameraController::Instance()->PauseUpdateFlag; }, "the usual view after his landing");
    EXPECT_EQ(Clock::TimeScale(), 1);
    // His landing hides things that stand in the way, so afterwards each renderer in the scene has
    // to be enabled again.
    const auto isShown = [](const auto& part) { return part->IsEnabled(); };
    EXPECT_TRUE(std::ranges::all_of(SceneObject::FindComponents<Renderer>(), isShown))
        << "all that covered him is back";
    const auto titanUnit = battle.field->GetHeroControllerForId(23001);
    const auto strength = TitanLevelUpManager::Instance()->GetDataByID(1);
    EXPECT_FLOAT_EQ(titanUnit->weapon->attackDamage, static_cast<float>(strength->GetPveAtt()) * 1.2f);
    EXPECT_FLOAT_EQ(titanUnit->maxHealth, static_cast<float>(strength->GetPveHp()) * 1.5f);
    // The second blow hits a titan who has already been beaten, and his death may be told only
    // once.
    for (int shot = 0; shot < 2; ++shot) titanUnit->Damage({.damage = 1e9f});
    battle.field->BattleTimeOut();
    using enum Msg::PveActionType;
    std::vector<Msg::PveActionType> told;
    const auto report = Report();
    for (const auto& action : report->actions) told.push_back(action->actionType);
    // Exactly four actions, in this order. The early tap on the titan, the second one on the
    // troops and the second one on the titan have left no trace, and of the two blows only one
    // counts as a death.
    EXPECT_EQ(told, (std::vector{CallHero, CallSoldier, CallTitan, TitanDie}));
}

TEST_F(MissionTest, CardsThatSlideFallIntoTheirRowAgain) {
    battle.Enter({kMaren, kJoric});
    const auto cards = battle.screen->HeroBattleLanders();
    const Vector2 first = battle.MiddleOf(*cards[0]), second = battle.MiddleOf(*cards[1]);
    // The first card is pushed aside while the second stays where it is. After 0.4 seconds the
    // first is still more than 50 pixels to the left, and after 0.8 it is back within one pixel.
    battle.screen->MoveHeroList({100, 0, 0}, 1);
    Wait(0.4);
    EXPECT_LT(battle.MiddleOf(*cards[0]).x, first.x - 50);
    EXPECT_EQ(battle.MiddleOf(*cards[1]), second);
    Wait(0.4);
    EXPECT_NEAR(battle.MiddleOf(*cards[0]).x, first.x, 1);
}

// ---- Skills that heroes use by themselves ----

TEST_F(MissionTest, WhatHeroesHaveLearnedHappensByItself) {
    Start();
    Msg::HeroInfo team;
    for (const int id : {kMaren, kNerin})
        team.heros.push_back(MakeRef<Msg::Hero>(Msg::Hero{.heroId = id, .level = 1, .star = 1, .qualityLevel = 2}));
    Push(team);
    // The heroes must have reached the game before the mission loads, because their skills follow
    // from the quality level sent here.
    Settle();
    battle.Load(101, {kMaren, kNerin});
    const auto maren = battle.field->GetHeroControllerForId(kMaren);
    // Setting the field alone only changes a number. The blow of 1 after it gives her the occasion
    // to notice how little is left, and 39% is low enough.
    maren->health = maren->maxHealth * 0.39f;
    maren->Damage({.damage = 1});
    EXPECT_GT(maren->weapon->attackDamageModifier, maren->weapon->attackDamage) << "badly hurt, she rages";
    const auto nerin = battle.field->GetHeroControllerForId(kNerin);
    battle.screen->HeroBattleLanders()[1]->Skill->ClickUseSkill();
    EXPECT_GT(nerin->weapon->attacRangeModify, nerin->weapon->attackRange) << "after his skill he sees farther";
}

TEST_F(MissionTest, WhoCastsOnTheMarchStandsMeanwhile) {
    battle.Enter({kTeodric});
    hero = battle.field->GetUnitManager()->AttackUnitList().front();
    // Each question costs 0.3 seconds of the battle. A hero walks if he covers more than 0.3 units
    // in that time, so a slight push does not count.
    const auto walks = [&] {
        const Vector3 before = hero->Owner().Position();
        Wait(0.3);
        return glm::distance(before, hero->Owner().Position()) > 0.3f;
    };
    WaitUntil(walks, "his march");
    Tap(battle.SkillOf(0));
    // The first look covers 0.2 to 0.5 seconds after the cast, when he has to stand. The second
    // covers 1.7 to 2 seconds, when he has to be marching again.
    Wait(0.2);
    EXPECT_FALSE(walks());
    Wait(1.2);
    EXPECT_TRUE(walks());
}

// ---- Aiming ----

struct Shape {
    const char* name;
    int hero;
    Vector3 aim, inside, outside;  // offsets from the hero
    int group = kHusks;
};
// Runs the same test once for each Shape, with the fixture and helpers of the mission tests.
class AimTest : public MissionTest, public testing::WithParamInterface<Shape> {};

TEST_P(AimTest, ThoseWhoShineAreThoseWhomItReaches) {
    const Shape& shape = GetParam();
    battle.Enter({shape.hero});
    const auto units = Surround(shape.group, {shape.inside, shape.outside});
    const bool isForFriends = shape.group == kPlayers;
    const auto config = ServerConfigManager::Instance();
    // The finger stays down after this, so the checks up to the lift see the aim while it is held:
    // half speed, a tint on the unit inside and none on the one outside.
    battle.Pull(battle.SkillOf(0), hero->Owner().Position() + shape.aim);
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    EXPECT_EQ(TintOf(units[0]),
              OvrenUtils::HexToColor((isForFriends ? config->GetFriendlyColor() : config->GetEnemyColor())[0]));
    EXPECT_FALSE(TintOf(units[1]));

    battle.Lift();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(TintOf(units[0]) || TintOf(hero));
    Wait(2);
    // A skill for friends takes no health, so its first buff serves as the proof that it has
    // reached someone.
    const int buff = battle.screen->HeroBattleLanders()[0]->Skill->FightSkill()->GetBuffList().front();
    // Holds for both units at once: the one inside must be hurt or carry the buff, and the one
    // outside must not.
    for (const auto& unit : units) EXPECT_EQ(unit->health < unit->maxHealth || unit->HasBuff(buff), unit == units[0]);
}

// The circle has a radius of 7: the unit inside is 6.5 from the aim, the other 8.5. In the fan the
// one outside is nearer to the hero, 9 against 10.3, but lies 45 degrees off the aim instead of
// about 16. In the rectangle one stands on the line, beyond the aim, the other 5.7 beside it.
// Among the friends one stands 18 ahead and the other 8 behind, so the direction decides and not
// the distance.
INSTANTIATE_TEST_SUITE_P(Shapes, AimTest,
                         testing::Values(Shape{"Circle", kIlka, {12, 0, 4}, {18.5f, 0, 4}, {12, 0, -4.5f}},
                                         Shape{"Fan", kZora, {6, 0, 6}, {5, 0, 9}, {9, 0, 0}},
                                         Shape{"Rectangle", kMirembe, {8, 0, 8}, {12, 0, 12}, {12, 0, 4}},
                                         Shape{"Friends", kTeodric, {8, 0, 0}, {18, 0, 0}, {-8, 0, 0}, 1}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(MissionTest, APressShowsTheWholeAreaAndTheIconTakesItBack) {
    battle.Enter({kIlka, kJoric});
    Surround(kHusks, {});
    // Only a press, without a move. The area must show already, and the icon of the other hero is
    // switched off while this one aims.
    battle.Put(TouchPhase::Began, battle.SkillOf(0));
    const auto preview = hero->Owner().FindInside("ef_Scene_SkillNotice_Area(Clone)");
    const auto drawn = preview->GetComponent<Renderer>()->Bounds();
    EXPECT_NEAR(drawn.max.x - drawn.min.x, 14, 0.3) << "twice its radius";
    EXPECT_FALSE(battle.screen->HeroBattleLanders()[1]->Skill->useSkill->IsEnabled());

    // Out to the field and back to the icon. This calls off the aim while the finger is still
    // down, so the lift that follows must not cast anything.
    battle.Put(TouchPhase::Moved, {900, 700});
    battle.Put(TouchPhase::Moved, battle.SkillOf(0));
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(preview->IsActive() || TintOf(hero));
    battle.Lift();
    EXPECT_FALSE(hero->SkillStatus);

    Tap(battle.SkillOf(0));
    EXPECT_TRUE(hero->SkillStatus);
    // After five seconds the first cast is over, so SkillStatus would show a new one. The skill
    // has not recovered yet, and the tap has to be refused.
    Wait(5);
    Tap(battle.SkillOf(0));
    EXPECT_FALSE(hero->SkillStatus) << "it still rests";
}

TEST_F(MissionTest, ATapDoesNotWasteASkillBeforeTheHusksAreNear) {
    battle.Enter({kMaren});
    // Nine units away is beyond the reach of her skill and four is within it. The second call of
    // Surround adds a nearer husk, and the far one remains.
    Surround(kHusks, {{9, 0, 0}});
    Tap(battle.SkillOf(0));
    EXPECT_FALSE(hero->SkillStatus);
    EXPECT_TRUE(Sees("No enemy in range"));
    Surround(kHusks, {{4, 0, 0}});
    Tap(battle.SkillOf(0));
    EXPECT_TRUE(hero->SkillStatus);
}

TEST_F(MissionTest, AFingerThatRollsOnAnIconOrACardHasTappedIt) {
    battle.Enter({kIlka});
    const auto roll = [&](Vector2 place) {
        battle.Put(TouchPhase::Began, place);
        // A slip of about 25 pixels, as a thumb makes it. It has to count as a tap and not as the
        // start of an aim or a pull.
        battle.Put(TouchPhase::Moved, place + Vector2(24, 8));
        battle.Lift();
    };
    const auto enemy = Surround(kHusks, {{12, 0, 4}}).front();
    roll(battle.SkillOf(0));
    EXPECT_TRUE(hero->SkillStatus);
    Wait(2);
    // The finger has named no place, so the cast must have found the husk, more than 12 units
    // away, by itself.
    EXPECT_LT(enemy->health, enemy->maxHealth);

    const size_t landed = battle.field->GetUnitManager()->AttackUnitList().size();
    roll(battle.MiddleOf(*battle.screen->SoliderLanders()[0]));
    Wait(2);
    EXPECT_GT(battle.field->GetUnitManager()->AttackUnitList().size(), landed);
}

TEST_F(MissionTest, AHeroWhoFallsEndsTheAim) {
    battle.Enter({kIlka});
    Surround(kHusks, {});
    battle.Pull(battle.SkillOf(0), {20, 0, 0});
    // He dies while the finger still holds the aim. Time and camera must be released at once,
    // without waiting for the lift, and the lift itself must then do nothing.
    hero->Damage({.damage = 1e9f});
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(CameraController::Instance()->StopFingerCtrl);
    battle.Lift();
    EXPECT_FALSE(hero->SkillStatus);
}

TEST_F(MissionTest, AFingerThatTheSystemTakesAwayCastsNothing) {
    battle.Enter({kIlka});
    Surround(kHusks, {});
    // Cancels the touch where the finger is at that moment. It is used twice: after a mere press
    // on the icon and in the middle of an aim, since both slow the time down.
    const auto takeAway = [&] { battle.Put(TouchPhase::Cancelled, Input::Current().PointerPosition()); };
    battle.Put(TouchPhase::Began, battle.SkillOf(0));
    takeAway();
    battle.Pull(battle.SkillOf(0), {20, 0, 0});
    takeAway();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(hero->SkillStatus);
}

TEST_F(MissionTest, ATapDuringALessonCastsNothingAndTheBattleGoesOn) {
    battle.Enter({kIlka});
    Surround(kHusks, {});
    battle.Put(TouchPhase::Began, battle.SkillOf(0));
    EXPECT_EQ(Clock::TimeScale(), 0.5f);
    ExpectError("GuideType");  // the lesson has no steps, and need not have any
    // The lesson begins while the finger is down. The lift then belongs to a touch that the lesson
    // has interrupted, and the battle must not stay at half speed because of it.
    UIManager::GetGuideManager()->CheckGuide(0, true, nullptr);
    battle.Lift();
    EXPECT_EQ(Clock::TimeScale(), 1);
    EXPECT_FALSE(hero->SkillStatus);
}

// ---- The camera ----

TEST_F(MissionTest, TheCameraShowsTheFirstClashAndStillObeysAFinger) {
    battle.Enter({kMaren, kIlka});
    const auto& enemies = battle.field->GetUnitManager()->DefenderUnitList();
    const auto isHurt = [](const auto& unit) { return unit && unit->health < unit->maxHealth; };
    EXPECT_TRUE(IsInView(*battle.field->attackBase));
    // The player taps cards all the time. That must not keep the camera from the fight.
    for (int second = 0; second < 30 && !std::ranges::any_of(enemies, isHurt); ++second) {
        battle.Put(TouchPhase::Began, battle.MiddleOf(*battle.screen->SoliderLanders()[0]));
        battle.Lift();
        Wait(0.8);
    }
    EXPECT_TRUE(IsInView(**std::ranges::find_if(enemies, isHurt)));

    const auto camera = CameraController::Instance();
    const float front = camera->CameraPosition().x;
    Drag(Vector2(600, 700), Vector2(1200, 700));
    // Pulling the ground to the right takes the camera back towards the player's base, where x is
    // smaller.
    EXPECT_LT(camera->CameraPosition().x, front - 6);

    battle.Put(TouchPhase::Began, {600, 700});
    battle.Put(TouchPhase::Moved, {700, 700});
    const float pulled = camera->CameraPosition().x;
    // The finger crosses a card in the middle of a drag. The camera has to keep the place it had,
    // instead of jumping to where the finger would point on the ground behind the card.
    battle.Put(TouchPhase::Moved, battle.MiddleOf(*battle.screen->HeroBattleLanders()[0]));
    EXPECT_EQ(camera->CameraPosition().x, pulled) << "a card lies between the finger and the ground";
    battle.Put(TouchPhase::Moved, {700, 700});
    battle.Lift();
    Wait(4);
    Input::Current().PutWheel(-1);
    Wait(0.5);
    EXPECT_GT(camera->CameraPosition().y, 1);
}

TEST_F(MissionTest, TheCameraReturnsToTheFightAfterADragThatEndsOverACard) {
    battle.Enter({kMaren, kIlka});
    Wait(5);
    const auto maren = battle.field->GetHeroControllerForId(kMaren);
    ASSERT_TRUE(IsInView(*maren));
    battle.Put(TouchPhase::Began, {1400, 600});
    // Pulls the ground to the left in 13 steps of 100 pixels, which carries the camera far ahead
    // of the heroes.
    for (float x = 1300; x >= 100; x -= 100) battle.Put(TouchPhase::Moved, {x, 600});
    battle.Put(TouchPhase::Moved, battle.MiddleOf(*battle.screen->HeroBattleLanders()[0]));
    battle.Lift();
    EXPECT_FALSE(IsInView(*maren));
    Wait(3.5);
    EXPECT_TRUE(IsInView(*maren));
}

TEST_F(MissionTest, TheCameraFollowsTheHeroesWhileThePlayerPullsAtACardThatIsNotReady) {
    battle.Enter({kMaren, kIlka});
    Wait(2);
    const auto& cards = battle.screen->SoliderLanders();
    // Two landings use up the energy, so that the third card is not ready. The check below makes
    // sure of it, or the test would prove nothing.
    for (const size_t card : {0, 1}) cards[card]->JoinBattle();
    ASSERT_FALSE(cards[2]->Candown->IsActive());
    battle.Put(TouchPhase::Began, battle.MiddleOf(*cards[2]));
    battle.Put(TouchPhase::Moved, {600, 600});
    // The finger holds on during all of this time, so the heroes march five seconds while the pull
    // goes on.
    Wait(5);
    EXPECT_TRUE(IsInView(*battle.field->GetHeroControllerForId(kMaren)));
    battle.Lift();
}

TEST_F(MissionTest, TheCameraKeepsUpWithTheHeroesAtFewFrames) {
    battle.Enter({kMaren, kIlka});
    // Fewer than seven frames a second. A camera that moves by a fixed share in each frame would
    // fall behind.
    frameTime = 0.15f;
    Wait(5);
    const auto first = battle.field->GetHeroControllerForId(kMaren);
    EXPECT_NEAR(CameraController::Instance()->CameraPosition().x, first->Owner().Position().x, 9);
}

TEST_F(MissionTest, TheCameraComesNearToAFightAndMovesAwayWhileThePlayerAims) {
    battle.Enter({kIlka, kJoric});
    const auto camera = CameraController::Instance();
    patience = 40;
    WaitUntil([&] { return camera->Nearness() > 0.7f; }, "the camera");
    const SceneObject& aimer = battle.screen->HeroBattleLanders()[0]->Skill->CurController()->Owner();
    const Vector3 aim = aimer.Position() + Vector3(9, 0, 3);
    battle.Pull(battle.SkillOf(0), aim);
    const Vector2 finger = Input::Current().PointerPosition();
    const Vector3 start = aimer.Position();
    Wait(2);
    EXPECT_LT(camera->Nearness(), 0.3);
    // The hero may walk on during these two seconds, and the aim goes with him. His way is
    // therefore added to the place aimed at, which must still lie within 40 pixels of the finger
    // that has not moved.
    const Vector2 aimed = battle.OnScreen(aim + aimer.Position() - start);
    EXPECT_LT(glm::distance(aimed, finger), 40) << "the place below the finger stays there";
    battle.Lift();
}

TEST_F(MissionTest, TheFightIsInTheMiddleOfThePictureAboveTheCards) {
    constexpr int kNestOfWires = 205;
    Start();
    for (const int hero : {kMaren, kIlka, kJoric}) GiveHero(hero, 30);
    battle.Load(kNestOfWires, {kMaren, kIlka, kJoric});
    const auto view = Camera::Main();
    // The height of a skill icon as a share of the screen. Feet that are seen lower than this are
    // hidden by the cards.
    const float cards = battle.MiddleOf(*battle.screen->HeroBattleLanders()[0]->Skill).y / Screen::Height();
    int count = 0, hidden = 0, looks = 0, astray = 0;
    float middle = 0;
    // A hundred looks, half a second apart, cover 50 seconds of the battle. Cards are landed at
    // every third look only.
    for (int look = 0; look < 100; ++look) {
        for (const auto& card : battle.screen->SoliderLanders())
            if (look % 3 == 0 && card->Candown->IsActive()) card->JoinBattle();
        Wait(0.5);
        const auto* field = battle.field->GetUnitManager().Get();
        std::vector<float> blows;
        for (const auto* units : {&field->AttackUnitList(), &field->DefenderUnitList()})
            for (const auto& unit : *units) {
                if (!unit || !unit->IsLive() || !unit->IsInReach()) continue;
                // The place of the target counts and not that of the attacker, so a marksman far
                // behind still points to the melee. It is noted before units beyond the sides are
                // left out, or a fight out of view would go unnoticed.
                blows.push_back(view->WorldToViewport(unit->targetController->Owner().Position()).x);
                const Vector3 feet = view->WorldToViewport(unit->figure->Position());
                if (feet.x < 0 || feet.x > 1) continue;
                ++count;
                hidden += feet.y < cards;
                middle += feet.y;
            }
        if (blows.empty()) continue;
        ++looks;
        // The median of the places: of five blows it is the third from the left. A few fighters
        // far from the others do not move it, as they would move an average.
        std::ranges::nth_element(blows, blows.begin() + std::ssize(blows) / 2);
        // Adds one if the melee lies outside the range from 0.3 to 0.7 of the width.
        astray += std::abs(blows[blows.size() / 2] - 0.5f) > 0.2f;
    }
    // Without enough samples the shares below would mean little, and with none the average would
    // divide by zero.
    ASSERT_GT(count, 100);
    EXPECT_LT(astray, looks / 5) << "the camera shows the melee, not the whole army";
    EXPECT_LT(hidden, count / 10);
    EXPECT_NEAR(middle / static_cast<float>(count), 0.6, 0.06);
}

TEST_F(MissionTest, TheCameraShowsTheWholeGateWhileAMarksmanShootsAtItFromAfar) {
    battle.Enter({kIlka});
    const auto gate = battle.field->defenderBase;
    // Lands whatever is ready once a second until the gate has taken its first damage, for at most
    // 100 seconds.
    for (int second = 0; second < 100 && gate->health == gate->maxHealth; ++second) {
        for (const auto& card : battle.screen->SoliderLanders())
            if (card->Candown->IsActive()) card->JoinBattle();
        Wait(1);
    }
    ASSERT_LT(gate->health, gate->maxHealth);
    Wait(2);
    for (const float side : {-1.f, 1.f}) {
        // Both edges are tested, half the width of the gate to each side. Its centre could be in
        // view while one end is cut off.
        const Vector3 edge = gate->Owner().Position() + Vector3(side * gate->GetModelRadius(), 0, 0);
        const float seen = Camera::Main()->WorldToViewport(edge).x;
        EXPECT_TRUE(seen > 0 && seen < 1) << seen;
    }
}

TEST_F(MissionTest, TheCameraStaysWithSoldiersWhoHaveLostTheirHero) {
    battle.Enter({kMaren});
    battle.screen->SoliderLanders()[0]->JoinBattle();
    patience = 40;
    WaitUntil([&] { return battle.field->CountFighters() > 0; }, "a fight");
    const auto& units = *battle.field->GetUnitManager();
    // The husks go first, so that nobody can beat the soldiers once the hero is gone. The list is
    // copied because the deaths may change it.
    for (const auto& enemy : std::vector(units.DefenderUnitList())) enemy->Damage({.damage = 1e9f});
    battle.field->GetHeroControllerForId(kMaren)->Damage({.damage = 1e9f});
    Wait(1);  // the camera leaves the fallen hero
    for (int look = 0; look < 6; ++look) {
        Wait(0.5);
        // Searches as a husk at the far end of the field would, which yields the foremost unit of
        // the player. Only soldiers less than 10 behind it have to be in view, since stragglers
        // may fall back.
        const auto first = units.FindEnemyUnit(battle.field->Defender_Group, {battle.field->GetMaxXSize(), 0, 0});
        ASSERT_TRUE(first);
        for (const auto& soldier : units.GetAttackLiveUnit())
            if (first->Owner().Position().x - soldier->Owner().Position().x < 10) EXPECT_TRUE(IsInView(*soldier));
    }
}

TEST_F(MissionTest, TheWheelDoesNotLowerANearCameraIntoTheGround) {
    battle.Enter({kIlka, kJoric});
    const auto camera = CameraController::Instance();
    patience = 40;
    WaitUntil([&] { return camera->Nearness() > 0.7f; }, "the camera");
    Input::Current().PutPointer(Vector2(Screen::Width(), Screen::Height()) / 2.f);  // over the field, not over a card
    // Turns the wheel for 1.2 seconds and returns the height of the camera object itself, not that
    // of CameraPosition.
    const auto turnWheel = [&](float step) {
        for (int i = 0; i < 12; ++i) {
            Input::Current().PutWheel(step);
            Wait(0.1);
        }
        return camera->camera->Owner().Position().y;
    };
    const float near = turnWheel(1);
    EXPECT_GT(near, 4);
    EXPECT_GT(turnWheel(-1), near + 5);
}

TEST_F(MissionTest, TheCameraShowsTheBaseWhenItIsAttackedOrNobodyElseIsLeft) {
    battle.Enter({kMaren});
    const auto base = battle.field->attackBase;
    hero = battle.field->GetUnitManager()->AttackUnitList().front();
    // Both halves are needed: the hero in view alone would also hold at the start, when he stands
    // beside the base.
    const auto isFar = [&] { return !IsInView(*base) && IsInView(*hero); };
    patience = 30;
    WaitUntil(isFar, "the way to the front");
    // A light blow, enough for the alarm but not for a defeat, so that the camera can show its way
    // there and back.
    base->Damage({.damage = 50});
    Wait(1.5);
    EXPECT_TRUE(IsInView(*base));
    EXPECT_TRUE(Sees("baseAlarm"));
    WaitUntil(isFar, "the way back to the front");
    EXPECT_FALSE(Sees("baseAlarm"));
    hero->Damage({.damage = 1e9f});
    Wait(1.5);
    EXPECT_TRUE(IsInView(*base));
}

TEST_F(MissionTest, TheCameraReturnsToTheHeroesAlthoughManyHusksBesiegeTheBase) {
    battle.Enter({kMaren, kIlka, kJoric});
    const auto base = battle.field->attackBase;
    const auto& own = battle.field->GetUnitManager()->AttackUnitList();
    hero = own.front();
    // Puts the heroes far from the base, so that the two places cannot be in view together. Their
    // z stays as it was, which keeps them side by side.
    for (const auto& unit : own) unit->Owner().SetPosition({45, 0, unit->Owner().Position().z});
    const auto add = [&](Vector3 place) {
        const auto husk =
            battle.field->InitArmyUnit({.id = 12105, .count = 1}, {kHusks, battle.field->mEnemyGo, place});
        husk->health = husk->maxHealth = 1e6f;
    };
    for (const float side : {0, 1, 2}) add({50, 0, side});
    // Twenty husks around the base, in eight places from -4 to 3 across. With a million health
    // each they stay, so the siege goes on and the camera has to leave it nevertheless.
    for (int i = 0; i < 20; ++i) add(base->Owner().Position() + Vector3(3, 0, i % 8 - 4));
    base->health = 1e8f;
    for (const auto& unit : own) unit->health = unit->maxHealth = 1e6f;
    WaitUntil([&] { return IsInView(*base); }, "the alarm");
    WaitUntil([&] { return IsInView(*hero); }, "the way back to the front");
}

TEST_F(MissionTest, TheCameraStaysWithAnAimingHeroWhileTheFingerRestsOnTheIcon) {
    battle.Enter({kIlka, kJoric});
    Wait(6);  // the front has moved on, and the camera follows it
    const auto aimer = battle.screen->HeroBattleLanders()[0]->Skill->CurController();
    // How far the camera is ahead of the hero. The difference is compared because both may move
    // during the second.
    const auto lead = [&] { return CameraController::Instance()->CameraPosition().x - aimer->Owner().Position().x; };
    battle.Put(TouchPhase::Began, battle.SkillOf(0));
    const float before = lead();
    battle.Put(TouchPhase::Moved, {900, 700});
    battle.Put(TouchPhase::Moved, battle.SkillOf(0));
    Wait(1);
    EXPECT_NEAR(lead(), before, 0.5);
}

TEST_F(MissionTest, AFrameThatTakesLongThrowsTheFieldNoFarther) {
    battle.Enter({kMaren});
    Surround(kHusks, {});
    battle.field->SetEnabled(false);  // otherwise it would move the camera
    const auto camera = CameraController::Instance();
    std::vector<float> throws;
    for (const double last : {1. / 30, 0.2}) {  // how long the last frame takes before the finger lifts, at one speed
        camera->MoveCameraDirect(Vector3(70, 0, 0));
        float x = 600;
        battle.Put(TouchPhase::Began, {x, 700});
        for (const double frame : {1. / 30, 1. / 30, 1. / 30, last}) {
            // The finger moves 600 pixels a second in every frame: 20 in a thirtieth of a second,
            // 120 in the long one of 0.2. Frames are run by hand here, as each needs a length of
            // its own.
            Input::Current().PutTouch(0, TouchPhase::Moved, {x += static_cast<float>(frame) * 600, 700});
            Engine::Current().Frame(frame);
        }
        battle.Lift();
        // Only the way after the lift counts as the throw. The drag before it is longer with the
        // long frame and would spoil the comparison.
        const float lifted = camera->CameraPosition().x;
        Wait(2);
        throws.push_back(lifted - camera->CameraPosition().x);
    }
    EXPECT_GT(throws[0], 0.1);
    EXPECT_NEAR(throws[1], throws[0], throws[0] * 0.2);
}

TEST_F(MissionTest, AFlickMovesTheFieldAsFarHoweverFewFramesItGets) {
    battle.Enter({kMaren});
    Surround(kHusks, {});
    battle.field->SetEnabled(false);  // otherwise it would move the camera
    const auto camera = CameraController::Instance();
    // Starts from the same place each time, so that results for different frame lengths can be
    // compared. A flick to the right lowers x, which makes the difference positive.
    const auto flickWith = [&](double frame, double start) {
        camera->MoveCameraDirect(Vector3(70, 0, 0));
        const float before = camera->CameraPosition().x;
        Flick({600, 700}, {200, 0}, frame, start);
        Wait(1);
        return before - camera->CameraPosition().x;
    };
    ExpectAsFarHoweverFewFrames(flickWith, 1);
}

TEST_F(MissionTest, TheCameraComesDownToAUnitAndRisesAgain) {
    battle.Enter({kMaren});
    Surround(kHusks, {});
    battle.field->SetEnabled(false);  // otherwise it would move the camera back
    const auto camera = CameraController::Instance();
    camera->MoveCameraDirect(Vector3(70, 0, 0));
    camera->ZoomForwardTarget(&hero->Owner());
    Wait(4);
    // CameraPosition is not the height of the lens: it sinks below zero when the camera comes
    // down, and after the way back it lies within 2 units of the hero on the ground.
    EXPECT_LT(camera->CameraPosition().y, -1);
    const Vector3 seen = Camera::Main()->WorldToViewport(hero->Owner().Position());
    EXPECT_NEAR(seen.x, 0.5, 0.1);
    camera->ZoomBackByTarget(&hero->Owner());
    Wait(4);
    EXPECT_LT(glm::distance(camera->CameraPosition(), hero->Owner().Position()), 2);
}

}  // namespace
