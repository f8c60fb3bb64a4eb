/*
 * Plays campaign missions as requests to a test server and checks both the server's answers and
 * what the client's models show afterwards. Most tests start a battle, let the clock run, report
 * the result and then read stars, strength, rewards or the open mission. State that would take
 * long to earn is written straight into the player's data on the server, while a few tests leave
 * battles aside and check the battle model or the mission tables. Time matters throughout: a
 * battle report must fit the seconds that have passed, and daily limits and returning enemies
 * depend on the days.
 */
#include "battle/field/BattleData.h"
#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/BuyChallenge.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "rules/MissionRules.h"
#include "rules/QuickUseId.h"
#include "rules/TaskKindId.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "tests/support/GameTest.h"

namespace {

constexpr int kMaren = 20001, kJoric = 20002, kThird = 20003, kFourth = 20004;
// The messages carry the result as a plain int, so the enumerators are cast once here.
constexpr auto kWon = static_cast<int>(EndBattleType::Win), kLost = static_cast<int>(EndBattleType::Failure);

// A player with heroes who begins the campaign.
class CampaignTest : public GameTest {
protected:
    // Heroes and riches are given before Start, so every test begins with four heroes to choose
    // from, one more than a team may hold.
    CampaignTest() {
        for (const int hero : {kMaren, kJoric, kThird, kFourth}) GiveHero(hero);
        GiveRiches();
        Start();
        campaign = Model<ChapterModel>();
    }
    // Returns the server's error code, where 0 means that the battle has begun. No time passes
    // here, so a test decides itself how long the battle lasts.
    int Fight(int mission, const std::vector<int32_t>& team = {kMaren, kJoric}) {
        return Ask<Msg::Result>(RouteName::StartPve, Msg::StartPve{.expeditionId = mission, .heros = team}).errorCode;
    }
    // The server refuses a report that claims more time than has passed since the battle began,
    // and the count-down comes on top of the fight. For a fight of 30 seconds the clock therefore
    // moves 34 before the report goes out. The second after the answer passes before callers read
    // the client's models.
    Msg::EndPveResult End(int result, const std::vector<int32_t>& alive, int seconds) {
        Pass(4 + seconds);
        const auto answer = Ask<Msg::EndPveResult>(
            RouteName::EndPve, Msg::EndPve{.heros = alive, .result = result, .duringTime = seconds});
        Pass(1);
        return answer;
    }
    // Both heroes survive a fight of 30 seconds, which earns all stars in mission 101; tests that
    // sweep it afterwards depend on that. The ASSERT macros return from this helper alone, so the
    // calling test goes on after a failure.
    void Win(int mission) {
        ASSERT_EQ(Fight(mission), 0);
        ASSERT_EQ(End(kWon, {kMaren, kJoric}, 30).errorCode, 0);
    }
    // Moves the open mission without winning the ones before it, so no stars or records are added
    // for them. The list is a reference into the player's data, and pushing it tells the client
    // about the change.
    void OpenUpTo(int mission) {
        Change([=](server::Player& player) {
            auto& list = player.Get<Msg::ExpeditionList>();
            list.curExpeditionId = mission;
            player.Push(list);
        });
        Pass(1);
    }
    // Reads the client's copy, so a change made on the server shows up here once it has arrived.
    int Strength() { return Model<PlayerInfoModel>()->GetStrengthData()->curStrength; }
    // Checks along the way that a sweep returns one set of rewards for each skipped battle, and
    // none when it is refused.
    int Sweep(int mission, int times) {
        const auto result = Ask<Msg::SweepResult>(RouteName::SweepPve, Msg::SweepPve{.id = mission, .count = times});
        Pass(1);
        EXPECT_EQ(std::ssize(result.rewards), result.errorCode == 0 ? times : 0);
        return result.errorCode;
    }
    // Gives null for an id that is not in the table; the test of the chapters uses this to find
    // the end of a chapter.
    static ChapterModel::Mission Row(int id) { return ExpeditionMissionManager::Instance()->GetDataByID(id); }

    Ref<ChapterModel> campaign;
};

TEST_F(CampaignTest, AVictoryBringsStarsRewardsAndTheNextMission) {
    const int before = Strength();
    ASSERT_EQ(Fight(101), 0);
    // A defeat leaves the battle open: the victory below is reported without another call of
    // Fight.
    EXPECT_EQ(End(kLost, {}, 90).errorCode, 0);
    EXPECT_GE(Strength(), before) << "only a victory takes strength";
    EXPECT_EQ(campaign->GetCurrentExpeditionId(), 101);

    // The table holds milliseconds, while reports count in seconds.
    const int longest = Row(101)->GetCombatTime() / 1000;  // a victory in the last second counts, too
    const auto result = End(kWon, {kMaren}, longest);      // the other hero has fallen
    // A fallen hero and a fight of full length cost two of the three stars. Further down, both
    // heroes alive after 10 seconds bring all three.
    EXPECT_EQ(result.star, (std::vector<int32_t>{1, 0, 0}));
    // The fallen hero gains experience as well, so there are two entries for one survivor.
    EXPECT_EQ(result.heroExp.size(), 2u);
    EXPECT_EQ(result.rewards.size(), Row(101)->GetFirstAward().size());
    EXPECT_EQ(Strength(), before - Row(101)->GetCostStrength());
    EXPECT_EQ(campaign->GetCurrentExpeditionId(), 102);
    EXPECT_EQ(campaign->CountStars(101), 1);
    // Looks the count up anew at each call, so that the amounts before and after the repeated
    // reports can be compared.
    const auto held = [] { return Model<BagModel>()->GetBagInfoForId(Row(101)->GetFirstAward().at(1))->count; };
    const auto paid = held();
    // The same report, sent again, gets the stored answer. The next one differs in its duration,
    // 10 seconds, and is refused as a second victory.
    EXPECT_EQ(End(kWon, {kMaren}, longest), result) << "after a lost response, the result is sent again";
    EXPECT_NE(End(kWon, {kMaren}, 10).errorCode, 0) << "a battle is won once";
    EXPECT_EQ(held(), paid) << "and pays once";

    ASSERT_EQ(Fight(101), 0);
    const auto again = End(kWon, {kMaren, kJoric}, 10);
    EXPECT_EQ(again.star, (std::vector<int32_t>{1, 1, 1}));
    EXPECT_EQ(again.rewards.size(), Row(101)->GetDropShow().size()) << "the first reward is given once";
    EXPECT_EQ(campaign->CountStars(101), 3);
    // Winning an old mission again does not move the campaign forward.
    EXPECT_EQ(campaign->GetCurrentExpeditionId(), 102);
    ASSERT_EQ(Sweep(101, 2), 0);
    int64_t victories = 0;
    Change([&](server::Player& player) {
        victories = server::TaskKind::Reached(player, {TaskKindId::WinMission, {101, 10}});
    });
    // Two fought victories and two swept ones make 4; the defeat and the repeated reports add
    // nothing.
    EXPECT_EQ(victories, 4) << "events ask for several victories in one mission";
}

TEST_F(CampaignTest, AFoughtVictoryOfTheLastChaptersCountsForEachRuleThatItKeeps) {
    // Returns five counts in a fixed order that the expectations rely on: victories with Maren,
    // with the third hero, without a titan, in pairs and with all stars.
    const auto counted = [&] {
        std::vector<int64_t> times;
        Change([&](server::Player& player) {
            for (const int hero : {kMaren, kThird}) {
                // The task names a hero by the id of the hero's fragments, not by the hero's own
                // id.
                const int shards = HeroNewManager::Instance()->GetDataByID(hero)->GetHeroFragment();
                times.push_back(server::TaskKind::Reached(player, {TaskKindId::WinWithHero, {shards, 1}}));
            }
            for (const int rule : {TaskKindId::WinWithoutTitan, TaskKindId::WinInPairs, TaskKindId::WinAllStars})
                times.push_back(server::TaskKind::Reached(player, {rule, {1}}));
        });
        return times;
    };
    Win(101);
    // The third hero stayed at home, hence the 0; the team of two without a titan meets the other
    // rules.
    EXPECT_THAT(counted(), testing::ElementsAre(1, 0, 1, 1, 1));
    // Three heroes are no pairs and nobody survives, so this victory raises just the two hero
    // counts and the one without a titan. The three sweeps raise nothing.
    ASSERT_EQ(Fight(101, {kMaren, kJoric, kThird}), 0);
    End(kWon, {}, 30);
    ASSERT_EQ(Sweep(101, 3), 0);
    EXPECT_THAT(counted(), testing::ElementsAre(2, 1, 2, 1, 1)) << "three heroes, who fell, and three skipped battles";
    // With the fourth chapter open, mission 101 no longer belongs to the last chapters, and a
    // further victory leaves all five counts as they were.
    OpenUpTo(401);
    Win(101);
    EXPECT_THAT(counted(), testing::ElementsAre(2, 1, 2, 1, 1)) << "the mission has become easy";
}

// In the fourth month, the first chapter's enemy returns for a week.
TEST_F(CampaignTest, RematchesOpenOneAfterTheOtherWhileTheEnemyIsBack) {
    constexpr int kDay = 86400;
    Change([](server::Player& player) { server::City(player).SetLevelId(1, 125); });
    OpenUpTo(801);
    EXPECT_NE(Fight(161), 0) << "the enemy isn't back yet";
    Pass(105 * kDay);
    EXPECT_EQ(ChapterModel::GetRematch(1), 161);
    Win(161);
    // A sweep uses up one of the day's two victories, just as the fight before it did.
    EXPECT_EQ(Sweep(161, 1), 0);
    EXPECT_NE(Fight(161), 0) << "each rematch can be won twice a day";
    EXPECT_EQ(ChapterModel::GetRematch(1), 161) << "the next one opens tomorrow";
    // The rematches of this chapter go 161, 163, 165. Having used up 161 does not open 163 on the
    // same day.
    EXPECT_NE(Fight(163), 0);
    Pass(kDay);
    EXPECT_EQ(ChapterModel::GetRematch(1), 163);

    ASSERT_EQ(Fight(163), 0);
    // The time limit applies to the start of a battle. The report arrives when the week is over
    // and still counts, while a new fight or sweep is refused.
    Pass(7 * kDay);
    EXPECT_EQ(End(kWon, {kMaren, kJoric}, 30).errorCode, 0) << "the battle began in time";
    // 0 means that no rematch is open in this chapter.
    EXPECT_EQ(ChapterModel::GetRematch(1), 0);
    EXPECT_NE(Fight(165), 0);
    EXPECT_NE(Sweep(161, 1), 0) << "the enemy has left";

    // The player leaves before the week has ended, and comes back when the enemy is there again.
    Change([](server::Player& player) {
        player.Get<Msg::ExpeditionList>().expeditions.push_back(MakeRef(Msg::Expedition{.id = 161, .star = {1, 1, 1}}));
    });
    // The id is taken before the player quits, because the server is then changed for a player who
    // is away.
    const int64_t player = Uid();
    Quit();
    // The enemy comes back after 252 days. One day and then seven have passed since day 105, so
    // 244 more lead to day 357, which is 105 + 252.
    Pass((252 - 8) * kDay);
    Server().Change(player, server::RefreshTasks);  // as if a march had come home
    Launch();
    ReachCity();
    EXPECT_EQ(ChapterModel::GetRematch(1), 161);
    EXPECT_EQ(Fight(161), 0) << "the enemy can be beaten again";
}

// All rematches of a chapter share a place on its map, which shows the easiest one.
TEST_F(CampaignTest, AnEventLeadsToTheRematchThatItsTaskAsksFor) {
    Change([](server::Player& player) { server::City(player).SetLevelId(1, 125); });
    OpenUpTo(801);
    Pass(120 * 86400);
    Wait(2);
    BackToMainScreen();
    Tap("activity");
    ScrollTo("loopScrollRect/The Chanter's talent show", "loopScrollRect");
    for (const char* step : {"loopScrollRect/The Chanter's talent show", "Go#3"}) Tap(step);
    // The title can be checked once the mission's window is open. Since the map would show the
    // easiest rematch by itself, seeing another title proves that the event passed on the mission
    // of its own task.
    WaitFor("challengeBtn");
    EXPECT_TRUE(Sees("The Gatekeeper's trick")) << "the easiest one would be the Warden's";
}

// Side tasks of the first evening and some chapters of the story ask for fights outside the campaign.
TEST_F(CampaignTest, AFightOutsideTheCampaignIsOpenWhileATaskAsksForIt) {
    constexpr int kOfFirstEvening = 198, kOfStory = 484;
    Change([](server::Player& player) { server::City(player).SetLevelId(1, 125); });
    OpenUpTo(510);
    EXPECT_NE(Fight(kOfFirstEvening), 0);
    EXPECT_NE(Fight(kOfStory), 0);
    // Running tasks are all that changes between the refusals above and the victories below; the
    // open mission stays at 510.
    Change([](server::Player& player) {
        const auto task = [](int id) { return MakeRef(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}); };
        player.Get<Msg::MainTasks>().Tasks.push_back(task(2988));
        player.Get<Msg::StoryTasks>().Tasks.push_back(task(4073));
    });
    Win(kOfFirstEvening);
    Win(kOfStory);
    EXPECT_NE(Fight(kOfFirstEvening), 0) << "it is won once";
}

TEST_F(CampaignTest, EachEnemyWhoReturnsHasAPlaceOnTheMap) {
    std::set<int> chapters;
    for (const auto& [id, row] : ExpeditionMissionManager::Instance()->GetAllDataDict())
        if (IsRematch(id)) chapters.insert(row->GetChapter());
    // Without this check, an empty table would let the loop below pass without testing anything.
    EXPECT_FALSE(chapters.empty());
    for (const int chapter : chapters) {
        const auto map =
            AssetManager::Instance()->LoadPrefab(fmt::format("Chapter_{}", chapter), "ArtPrefab/Map/Campaign/");
        EXPECT_TRUE(map->Instantiate()->FindChild("missions")->FindChild("rematch")) << "chapter " << chapter;
    }
}

TEST_F(CampaignTest, NoTwoWeeksOfRematchesAreAlike) {
    // In the second year, the enemies return with the same fights, but stronger.
    std::set<int> ofSecondYear;
    // Collects the missions that tasks of later groups, or of events opening after a year or more,
    // ask for. They repeat earlier fights on purpose and would fail the comparison below. The
    // event is looked at only for tasks of the right kind, since the type is compared first.
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
        constexpr int kYear = 365;
        const auto event = ActivityCenterManager::Instance()->GetDataByID(task->GetActId());
        if (task->GetTaskType() == TaskKindId::WinMission && (task->GetGroupId() > 1 || event->GetOpenDay() >= kYear))
            ofSecondYear.insert(task->GetParameter().at(0));
    }
    std::set<std::string> titles, fights;
    int weeks = 0;
    for (const auto& [id, row] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (!IsRematch(id) || ofSecondYear.contains(id)) continue;
        EXPECT_TRUE(titles.insert(row->GetBattleField()).second) << id;
        // A week is represented by the rematch whose title ends with 7, so that weeks are compared
        // by one fight each. Titles must differ for all rematches of the first year, which is why
        // they are checked before the others are skipped.
        constexpr int kLast = 7;
        if (!row->GetBattleField().ends_with(std::to_string(kLast))) continue;
        ++weeks;
        const auto listOf = [](const auto& numbers) { return fmt::format("{}", fmt::join(numbers, ",")); };
        // Builds one text from everything that shapes the fight. Commas separate numbers and
        // spaces separate fields, so the lists 1,2 and 3 cannot be mistaken for 1 and 2,3.
        const std::string fight =
            fmt::format("{} {} {} {} {} {} {} {} {} {}", listOf(row->GetEnemySoldier()),
                        listOf(row->GetEnemySoldierNum()), listOf(row->GetEnemyEnterTime()),
                        listOf(row->GetPlayerSoldier()), listOf(row->GetTower()), row->GetBOSSID(),
                        row->GetCombatTime(), row->GetPointGrowTime(), row->GetHeroReliveCD(), row->GetTitanInBattle());
        EXPECT_TRUE(fights.insert(fight).second) << id << " is like another one: " << fight;
    }
    // Also fails if the filters above leave too few fights to compare.
    EXPECT_GE(weeks, 50);
}

TEST_F(CampaignTest, AVictoryThatCannotHaveHappenedBringsNothing) {
    using enum Msg::PveActionType;
    // Sends a victory without moving the clock, unlike End, so that the reported seconds can be
    // set against the time that has really passed. A refusal leaves the battle open, and one call
    // of Fight serves all the reports here.
    const auto refuses = [&](int seconds, std::vector<Msg::PveBattleAction> actions = {}) {
        Msg::EndPve report{.heros = {kMaren, kJoric}, .result = kWon, .duringTime = seconds};
        for (const auto& action : actions) report.actions.push_back(MakeRef<Msg::PveBattleAction>(action));
        return Ask<Msg::EndPveResult>(RouteName::EndPve, report).errorCode != 0;
    };
    const int troops = Row(101)->GetPlayerSoldier().front();
    ASSERT_EQ(Fight(101), 0);
    EXPECT_TRUE(refuses(-5));
    EXPECT_TRUE(refuses(0)) << "the count-down has not ended";
    Pass(40);
    EXPECT_TRUE(refuses(60)) << "so much time has not passed";
    EXPECT_TRUE(refuses(2)) << "no unit crosses the field so soon";
    EXPECT_TRUE(refuses(30, {{31, CallSoldier, troops}})) << "after the end";
    // Actions must be listed in order of time; second 9 before second 8 is refused although both
    // lie within the fight.
    EXPECT_TRUE(refuses(30, {{9, CallSoldier, troops}, {8, CallSoldier, troops}}));
    // The soldier must be one that the mission offers, the hero one of the team that set out, and
    // a titan must have come along.
    EXPECT_TRUE(refuses(30, {{1, CallSoldier, troops + 1}}));
    EXPECT_TRUE(refuses(30, {{1, CallHero, kThird}}));
    EXPECT_TRUE(refuses(30, {{1, CallTitan, BattleUnit::kTitan}}));
    EXPECT_EQ(campaign->CountStars(101), 0);
    // Four seconds are enough with a hero on the field, whereas two seconds without any action
    // were too few.
    EXPECT_FALSE(refuses(4, {{1, CallSoldier, troops}, {1, CallHero, kMaren}})) << "a leaping hero is there soon";
}

TEST_F(CampaignTest, WhereHeroesHaveToLandAtLeastOneMust) {
    constexpr int kLanding = 203;
    ASSERT_FALSE(Row(kLanding)->GetHeroInField());
    // The second chapter asks for a larger main ship, so its level is raised before the fight can
    // begin.
    Change([](server::Player& player) { server::City(player).SetLevelId(1, 110); });
    OpenUpTo(kLanding);
    ASSERT_EQ(Fight(kLanding), 0);
    // This report lists no actions, so no hero has landed. The same result with one hero called in
    // the first second is accepted below, without a new fight.
    EXPECT_NE(End(kWon, {kMaren, kJoric}, 30).errorCode, 0);
    Msg::EndPve report{.heros = {kMaren, kJoric}, .result = kWon, .duringTime = 30};
    report.actions = {MakeRef<Msg::PveBattleAction>(Msg::PveBattleAction{1, Msg::PveActionType::CallHero, kMaren})};
    EXPECT_EQ(Ask<Msg::EndPveResult>(RouteName::EndPve, report).errorCode, 0);
}

TEST_F(CampaignTest, AFightThatIsNotAllowedIsRefused) {
    EXPECT_NE(Fight(102), 0) << "it is not open";
    EXPECT_NE(Fight(101, {}), 0);
    EXPECT_NE(Fight(101, {kMaren, kMaren}), 0);
    // The player owns all four heroes, so it is the size of the team that is refused.
    EXPECT_NE(Fight(101, {kMaren, kJoric, kThird, kFourth}), 0);
    EXPECT_NE(Fight(101, {kMaren, 20024}), 0) << "the hero has not joined";
    OpenUpTo(201);
    EXPECT_NE(Fight(201), 0) << "the main ship is too small";
    EXPECT_NE(Fight(150), 0) << "only heroes who explore go there";
    Change([](server::Player& player) { player.Get<Msg::StrengthData>().curStrength = 4; });
    EXPECT_NE(Fight(101), 0) << "no strength";
}

TEST_F(CampaignTest, OnlyMissionsWithAllStarsAreClearedWithoutAFight) {
    ASSERT_EQ(Fight(101), 0);
    // With no hero left alive the mission is won, but not with all stars, and the sweep is
    // refused.
    End(kWon, {}, 30);
    EXPECT_NE(Sweep(101, 1), 0);
    Win(101);
    const int before = Strength();
    EXPECT_EQ(Sweep(101, 3), 0);
    EXPECT_EQ(Strength(), before - 3 * Row(101)->GetCostStrength());
    EXPECT_NE(Sweep(101, 100), 0) << "no strength for so many";
}

TEST_F(CampaignTest, HardMissionsCanBeWonAFewTimesADay) {
    OpenUpTo(105);
    const int attempts = Row(105)->GetChallengelimit();
    // Enough strength for all the fights, so that the limit of attempts is what stops the player.
    Change([](server::Player& player) { player.Get<Msg::StrengthData>().curStrength = 500; });
    for (int i = 0; i < attempts; ++i) Win(105);
    EXPECT_NE(Fight(105), 0);
    const auto buy = [&] {
        return Ask<Msg::Result>(RouteName::BuyPveCount, Msg::BuyPveCount{.expeditionId = 105}).errorCode;
    };
    const int price = PriceOfChallenge(*Row(105)), money = OnServer<Msg::ResourceInfo>().money;
    EXPECT_EQ(buy(), 0);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, money - price);
    EXPECT_NE(buy(), 0) << "the VIP level allows one";
    // The money above was read on the server at once; the client's model is read after a second
    // has passed.
    Pass(1);
    // The second argument is returned when there is no record for the mission. With 0 there, the 1
    // must come from the record and is the attempt just bought.
    EXPECT_EQ(campaign->GetMissionChallengeCount(105, 0), 1);
    EXPECT_EQ(campaign->GetCurBuyCount(105), 1);
    Pass(24 * 3600);
    EXPECT_EQ(campaign->GetMissionChallengeCount(105, 0), attempts);
}

TEST_F(CampaignTest, StrengthIsSoldAFewTimesADay) {
    constexpr int kSmall = 5003043, kLarge = 5003044;
    const auto use = [&](int item) {
        const Msg::QuickUseItems order{.quickUseId = QuickUseId::MissionStamina, .items = {{item, 1}}, .IsBuy = true};
        return Ask<Msg::Result>(RouteName::QuickUseItem, order).errorCode;
    };
    const auto store = [&] {
        return Ask<Msg::Result>(RouteName::BuyItem, Msg::BuyItem{.id = kSmall, .count = 1}).errorCode;
    };
    const int full = Strength();
    EXPECT_EQ(use(kLarge), 0);
    EXPECT_GT(Strength(), full) << "bought points count beyond the limit, too";
    // The store and the quick use share one daily limit: one purchase of each makes two, and then
    // both refuse.
    EXPECT_EQ(store(), 0);
    EXPECT_NE(use(kSmall), 0) << "the VIP level allows two";
    EXPECT_NE(store(), 0);
    EXPECT_EQ(Model<PlayerInfoModel>()->GetStrengthData()->buyCount, 2);
    Pass(24 * 3600);
    EXPECT_EQ(Model<PlayerInfoModel>()->GetStrengthData()->buyCount, 0);
    EXPECT_EQ(use(kSmall), 0);
}

TEST_F(CampaignTest, ABattleIsMadeFromTheTeamAndTheMission) {
    const auto mission = Row(501);  // all kinds of troops
    for (const int hero : {kMaren, kJoric, kThird}) campaign->AddSelectHeroId(hero);
    campaign->titanInBattle = true;
    campaign->InitBattleData(mission);
    const auto& ready = campaign->GetMyTroopsData();
    // The configuration limits how many kinds of soldiers can be brought, and a mission may offer
    // fewer than that.
    const size_t cards =
        std::min<size_t>(ServerConfigManager::Instance()->GetPveArmyNum(), mission->GetPlayerSoldier().size());
    // The troops stand in a fixed order, heroes first, then soldiers, then the titan. The index in
    // the team equals the place in this list, so after heroes 0 to 2 the first soldier has index
    // 3.
    ASSERT_EQ(ready.size(), 3 + cards + 1);
    EXPECT_TRUE(ready[2]->isHero);
    EXPECT_EQ(ready[3]->teamIndex, 3);
    EXPECT_TRUE(ready.back()->isTitan);
    EXPECT_EQ(campaign->GetSelfTroopDataByTeamIndex(1).at(0)->id, kJoric);

    const auto waves = mission->GetEnemySoldier();
    // Each call hands out the next wave and moves on, with null after the last one. The second
    // round shows that the reset starts again from the first wave.
    for (int round = 0; round < 2; ++round) {
        for (const int wave : waves) EXPECT_EQ(campaign->GetCurrentEnemyTroopData()->id, wave);
        EXPECT_FALSE(campaign->GetCurrentEnemyTroopData());
        campaign->ResetDefenderTeamIndex();
    }
}

TEST_F(CampaignTest, WaitingTroopsTakeTurnsWithThoseThatHaveLanded) {
    campaign->InitBattleData(Row(203));
    const auto& battle = campaign->GetBattleData();
    EXPECT_TRUE(campaign->IsDestoryTroopLander());
    const auto stack = [](int place) { return MakeRef<BattleUnit>(BattleUnit{.teamIndex = place}); };
    const auto landed = stack(7), first = stack(8), second = stack(9);
    // The places of the stacks go from 7 landed and 8, 9 waiting to 8 landed and 9, 7 waiting. The
    // one that has fought joins the end of the queue, so the next call brings 9.
    battle->attackTroop = {landed};
    battle->waitJoinTroop = {first, second};
    EXPECT_EQ(campaign->GetWaitJoinTroop(landed), first) << "the last one has just fought";
    EXPECT_EQ(battle->attackTroop, std::vector{first});
    EXPECT_EQ(battle->waitJoinTroop, (std::vector{second, landed}));
    EXPECT_EQ(campaign->GetWaitJoinTroop(first), second);
}

TEST_F(CampaignTest, HeroesAndTheirComboMakeTroopsStronger) {
    campaign->InitBattleData(Row(101));
    EXPECT_EQ(campaign->GetPVEAttackVal(100, 12, {}), 100);
    // Shares count in ten-thousandths, and those of heroes and combo are added first: 600 + 400
    // make 10 percent. The plain 3 comes on top unscaled, so 100 becomes 110 and then 113. Health
    // is not touched by attack effects.
    campaign->GetBattleData()->heroBuffs = {{EffectId::AttackOfAll, 600}, {EffectId::PlainAttackOfAll, 3}};
    campaign->comboEffect = {{EffectId::AttackOfAll, 400}};
    EXPECT_FLOAT_EQ(campaign->GetPVEAttackVal(100, 12, {}), 113);
    EXPECT_EQ(campaign->GetPVETroopHP(100, 12, {}), 100);
    // An effect for the troops of one building.
    campaign->GetBattleData()->heroBuffs = {{EffectId::AttackOfKind + 1, 1000}};
    campaign->comboEffect.clear();
    EXPECT_NE(campaign->GetPVEAttackVal(100, 12, {}), campaign->GetPVEAttackVal(100, 13, {}));
}

TEST_F(CampaignTest, TheDeviceCanGoAheadOfTheServer) {
    const auto record = [](int id, int count, int bought) {
        return MakeRef<Msg::Expedition>(Msg::Expedition{.id = id, .count = count, .buyCount = bought});
    };
    Push(Msg::ExpeditionList{.expeditions = {record(105, 3, 2)}, .curExpeditionId = 109});
    EXPECT_EQ(campaign->GetCurBuyCount(104), 0);
    EXPECT_EQ(campaign->GetCurBuyCount(105), 2);
    // Mission 104 has no record, so the model keeps the number from the last record it found: 0 at
    // first, and 2 after 105 was read.
    EXPECT_EQ(campaign->GetCurBuyCount(104), 2) << "what was read last";
    // The second argument is subtracted: 3 attempts less 2 leave 1. Mission 104 has no record and
    // returns the 9 passed in.
    campaign->UpdateExpeditionCount(105, 2);
    EXPECT_EQ(campaign->GetMissionChallengeCount(105, 9), 1);
    EXPECT_EQ(campaign->GetMissionChallengeCount(104, 9), 9);
    // 110 is the last mission of the first chapter, so the step after it leads to 201 and not to
    // 111.
    for (const int next : {110, 201}) {
        campaign->UpgradeToNextExpedition();
        EXPECT_EQ(campaign->GetCurrentExpeditionId(), next);
    }
    Model<PlayerInfoModel>()->GetStrengthData()->curStrength = 59;
    EXPECT_EQ(ChapterModel::GetBattleNum(), 59 / ServerConfigManager::Instance()->GetExpeditionStrength());
}

// Each mission asks for more than the one before, and can be fought.
TEST_F(CampaignTest, TheChaptersFollowEachOther) {
    // The power carries over from chapter to chapter, so the first mission of a chapter must also
    // ask for more than the last one before it.
    int power = 0, count = 0;
    for (int chapter = 1; chapter <= 5; ++chapter) {
        // A chapter ends at the first missing id or at the first mission for exploring heroes,
        // which is not counted.
        for (int id = chapter * 100 + 1; Row(id); ++id, ++count) {
            if (Row(id)->GetType() == static_cast<int>(ExpeditionMissionType::HeroArchaeology)) break;
            EXPECT_GT(Row(id)->GetNeedPower(), power) << id;
            EXPECT_FALSE(Row(id)->GetFirstAward().empty()) << id;
            // Soldiers and their numbers are parallel lists, matched by position.
            EXPECT_EQ(Row(id)->GetEnemySoldier().size(), Row(id)->GetEnemySoldierNum().size()) << id;
            power = Row(id)->GetNeedPower();
        }
    }
    // A gap in the ids would end a chapter early without failing above; the total reveals it.
    EXPECT_EQ(count, 50);
}

}  // namespace
