/*
 * Plays tricks on the server and checks that they bring nothing: work begun and given up, requests
 * around midnight, limits tried through another window, prizes claimed by those who joined late.
 * SetUp builds a rich account, Do sends a request as a client would and returns the refusal's name
 * or an empty text, and Count adds up what the account is worth. ExpectNothingFrom compares two
 * such counts around a trick. Later tests use Leap to reach the edge of a day or a contest, and
 * With to change or read the server's records directly.
 */
#include "gds/ActivityTaskDetail.h"
#include "gds/DailyTask.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/ChatType.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/Prices.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/events/Tasks.h"
#include "server/events/activities/Activities.h"
#include "server/events/activities/Contest.h"
#include "server/hero/Exploration.h"
#include "server/hero/Heroes.h"
#include "server/player/Strength.h"
#include "tests/world/server/RealmTest.h"

namespace {

// Blocks, and rows of BuildingLevel.
constexpr int kLaboratory = 4, kHall = 10, kBarracks = 20, kHospital = 21;
// The free plot is opened in SetUp but gets no building, so tests can build there or move a mine
// to it.
constexpr int kMine = 101, kWell = 102, kReactor = 103, kFreePlot = 104;
// Each pair is a block and the row of its building. The last two digits of a row are the level and
// those before them the type: 2110 is type 21 at level 10.
constexpr std::pair<int, int> kCity[] = {{1, 112},         {kLaboratory, 412}, {7, 707},
                                         {kHall, 1005},    {kBarracks, 1212},  {kHospital, 1108},
                                         {kReactor, 2010}, {kWell, 2305},      {kMine, 2110}};
constexpr int kExplorer = 20001, kHeroes = 4;
// Large enough that the costs in these tests are no reason for a refusal.
constexpr int64_t kRiches = 100'000'000;

// A player who looks for ways to get something for nothing, with requests that no window would send, as often as
// possible.
class TricksTest : public RealmTest {
protected:
    // The worth of everything in an account, by kind.
    using Wealth = std::map<std::string, int64_t>;

    void SetUp() override {
        RealmTest::SetUp();
        With([](Player& player) {
            for (const auto& [block, row] : kCity) {
                server::City(player).Open({block, kFreePlot});
                server::City(player).SetLevelId(block, row);
            }
            auto& types = player.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
            types.clear();
            // With these types unlocked, a building isn't refused for lack of permission, which
            // would hide whether the trick itself works.
            for (int type = 1; type <= 28; ++type) types.push_back(type);
            auto& purse = player.Get<Msg::ResourceInfo>();
            // A resource's type is its index. Count reads 1 to 4, so five entries are needed.
            purse.resources.assign(5, kRiches);
            purse.money = kRiches;
            player.Get<Msg::SoldierList>().WoundedSoldiers.Set(kLancers, 100);
            // The heroes get the ids 20001 to 20004.
            for (int hero = 0; hero < kHeroes; ++hero) server::Heroes(player).JoinOrAddShards(kExplorer + hero);
            player.Get<Msg::ExpeditionList>().curExpeditionId = 110;
            server::OpenExplorations(player);
        });
    }

    // As the client of anybody would ask. Returns the refusal, or nothing.
    template <class Request>
    std::string Do(int64_t who, std::string_view route, const Request& request) {
        // The request is turned into bytes and read again by the handler, as if it had come over
        // the network. The route must have a handler. A refusal leaves Change as an exception and
        // is turned into its name here; other exceptions aren't caught and fail the test.
        const std::string body = Msg::ToBytes(request);
        try {
            server->Change(who, [&](Player& player) { server::Handler::Find(route)->answer(player, body); });
            return "";
        } catch (const server::Refusal& refusal) {
            return Refusal(refusal.code);
        }
    }
    template <class Request>
    std::string Do(std::string_view route, const Request& request) {
        return Do(uid, route, request);
    }

    // Adds things up by kind and not by place, so that moving something, such as from a mine to
    // the purse or from a mail to the bag, isn't taken for a gain.
    Wealth Count() {
        Wealth wealth;
        With([&](Player& player) {
            // Has to come before anything is read. Otherwise production that is still outstanding
            // would be missing from one count and look like a gain in the next.
            server::City(player).ChangeEffects([] {});  // adds up the mines' production until now
            const auto& purse = player.Get<Msg::ResourceInfo>();
            wealth["crystals"] = purse.money;
            for (int type = 1; type <= 4; ++type) wealth[fmt::format("resource {}", type)] = purse.resources[type];
            for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos) {
                // Indexed by the mine's type less 20, so the reactor of type 20 yields resource 2
                // and a mine of type 21 yields resource 1. What lies in the mine joins the same
                // sum as the purse: collecting 5000 lowers one part and raises the other.
                static constexpr int kOfMine[] = {2, 1, 3, 4};
                const int type = server::City(player).RowOn(info->blockid)->GetType();
                wealth[fmt::format("resource {}", kOfMine[type - 20])] += info->count;
            }
            for (const auto& item : player.Get<Msg::BagList>().bagInfo)
                wealth[fmt::format("item {}", item->id)] += item->count;
            // Items attached to mails count under the same name as those in the bag, so a gift is
            // noticed before it is taken out.
            for (const auto& mail : player.Get<Msg::MailList>().Mails)
                for (const auto& [item, count] : mail->Items) wealth["item " + item] += count;
            // Soldiers at home, on the march and wounded are one sum for each kind. A trick that
            // only moves them between the groups doesn't change it.
            const auto& army = player.Get<Msg::SoldierList>();
            for (const auto* group : {&army.soldiers, &army.marchSoldiers, &army.WoundedSoldiers})
                for (const auto& [kind, count] : *group) wealth[fmt::format("troops {}", kind)] += count;
            // The remainder is the level, so row 2110 adds 10.
            for (const auto& building : player.Get<Msg::BuildingList>().buildings)
                wealth["building levels"] += building->buildLevelId % 100;
            wealth["honour"] = player.Get<Msg::PlayerInfo>().allianceScore;
            wealth["stamina"] = player.Get<Msg::StrengthData>().actionPower;
            wealth["power"] = player.Get<Msg::PlayerTgS2C>().FightPower;
            wealth["expeditions"] = server::TaskKind::Reached(player, {TaskKindId::Explore, {1}});
            // Only some activities have such tasks; for the others the pointer is null.
            for (const auto& activity : player.Get<Msg::ActivityCenterData>().activity)
                if (activity->loopTasks) wealth["points"] += activity->loopTasks->totalScore;
        });
        return wealth;
    }
    // No kind may have grown, however often it is done.
    void ExpectNothingFrom(const char* name, const std::function<void()>& trick) {
        SCOPED_TRACE(name);
        // Gives the trick a stock that it could double. It is filled before the first count, so it
        // isn't a gain itself.
        Fill(kReactor, 5000);
        const Wealth before = Count();
        // Repeated because some gains show only the second time, for example when the first round
        // leaves something behind.
        for (int time = 0; time < 3; ++time) trick();
        for (const auto& [kind, value] : Count()) {
            // A kind that wasn't there before may not appear with more than 0. Losses are allowed,
            // since giving something up may cost a part of it.
            const auto known = before.find(kind);
            EXPECT_LE(value, known == before.end() ? 0 : known->second) << kind;
        }
    }

    // Sets the stock instead of adding to it. If no mine stands on the block, nothing happens.
    void Fill(int block, int64_t count) {
        With([=](Player& player) {
            for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos)
                if (info->blockid == block) info->count = count;
        });
    }
    // Ends when the contest in stages is about buildings.
    void WaitForBuildersContest() {
        static constexpr int kBuilders = 2;
        const auto isThere = [&] {
            for (const auto& activity : Of<Msg::ActivityCenterData>(uid).activity)
                if (activity->loopTasks && activity->loopTasks->taskId == kBuilders) return true;
            return false;
        };
        // Goes forward one day at a time, because a longer leap could pass over the contest. After
        // 20 days without it, the test fails.
        for (int day = 0; day < 20 && !isThere(); ++day) Leap(24 * 3600);
        ASSERT_TRUE(isThere());
    }
};

TEST_F(TricksTest, WhatIsUndoneOrRedoneBringsNothing) {
    // During this contest, building brings points, which Count includes. At another time, the
    // tricks with buildings could earn none and the test would prove less.
    WaitForBuildersContest();
    const auto swap = [&](int one, int other) {
        return Do(RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{.blockId1 = one, .blockId2 = other});
    };
    ExpectNothingFrom("a new building is given up", [&] {
        EXPECT_EQ(Do(RouteName::CreateBuilding, Msg::CreateBuilding{.blockId = kFreePlot, .buildId = 2101}), "");
        EXPECT_EQ(Do(RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{kFreePlot}), "");
    });
    ExpectNothingFrom("a higher level is given up", [&] {
        EXPECT_EQ(Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}), "");
        EXPECT_EQ(Do(RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{kMine}), "");
    });
    ExpectNothingFrom("a mine is torn down and put up again", [&] {
        EXPECT_EQ(Do(RouteName::DestoryBuild, Msg::DestoryBuild{kMine}), "");
        EXPECT_EQ(Do(RouteName::InstantDestoryBuild, Msg::InstantDestoryBuild{kMine}), "");
        // The mine stood at level 10, so ten steps lead back to exactly that: the first creates it
        // as 2101 and nine upgrades follow. Points or power for levels that the player already had
        // would show up as a gain.
        for (int level = 1; level <= 10; ++level)
            EXPECT_EQ(level == 1 ? Do(RouteName::CreateBuilding, Msg::CreateBuilding{kMine, 2101, true})
                                 : Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{kMine, true}),
                      "");
    });
    ExpectNothingFrom("an empty mine takes the place of a full one", [&] {
        // The stock belongs to the mine and not to its block. If the reactor's 5000 stayed behind
        // on the block, the well that now stands there would pay them out as its own resource 4.
        Fill(kWell, 0);
        EXPECT_EQ(swap(kWell, kReactor), "");
        EXPECT_EQ(Do(RouteName::GainResource, Msg::GainResource{kReactor}), "");
        EXPECT_EQ(swap(kWell, kReactor), "");
    });
    ExpectNothingFrom("a training is given up", [&] {
        EXPECT_EQ(Do(RouteName::TrainTroops, Msg::TrainTroops{kBarracks, kLancers, 10}), "");
        EXPECT_EQ(Do(RouteName::CancelTraining, Msg::CancelTraining{kBarracks}), "");
    });
    ExpectNothingFrom("a promotion is given up", [&] {
        EXPECT_EQ(Do(RouteName::TrainTroops, Msg::TrainTroops{kBarracks, kLancers, 10, false, 1}), "");
        EXPECT_EQ(Do(RouteName::CancelTraining, Msg::CancelTraining{kBarracks}), "");
    });
    ExpectNothingFrom("a healing is given up", [&] {
        // SetUp has left 100 wounded, enough for three rounds of 10 even if none of them returned
        // to the wounded.
        Msg::InjuredSoldiers some;
        some.soldiers.Set(kLancers, 10);
        EXPECT_EQ(Do(RouteName::InjuredSoldiers, some), "");
        EXPECT_EQ(Do(RouteName::Cancelinjure, Msg::Cancelinjure{}), "");
    });
    ExpectNothingFrom("a research is given up", [&] {
        EXPECT_EQ(Do(RouteName::Research, Msg::Research{.techId = 101}), "");
        EXPECT_EQ(Do(RouteName::CancelResearch, Msg::CancelResearch{}), "");
    });
    ExpectNothingFrom("an expedition is given up", [&] {
        constexpr int task = 1;  // a task that any player can do
        // Set again in each round, so that every round starts the same task, whatever the list
        // offers after the one before.
        With([=](Player& player) { player.Get<Msg::ArchaeologysTaskList>().Tasks.at(0)->TaskId = task; });
        EXPECT_EQ(Do(RouteName::StartArchaeologys, Msg::StartArchaeologys{task, {kExplorer}}), "");
        EXPECT_EQ(Do(RouteName::CancelArchaeologys, Msg::CancelArchaeologys{task}), "");
    });
    ExpectNothingFrom("a march is called back", [&] {
        const MapTile husk = Put(Wilds::Monster, 1);
        // The item is given within the trick, so the retreat has to use it up. One left over would
        // count as a gain.
        Give(ItemId::RecallMarch);
        EXPECT_EQ(Send(MarchType::Battle, husk, 50), "");
        const Msg::C2SWorldMarchRetreat back{
            .marchId = Marches().at(0)->id,
            .item = MakeRef<Msg::ItemData>(Msg::ItemData{.id = ItemId::RecallMarch, .count = 1})};
        EXPECT_EQ(Do(RouteName::WorldMarchRetreat, back), "");
        // Clears the march away, because the next round takes the first of the player's marches
        // for its own.
        With(server::BringAllHome);
    });
}

// The days of a contest measure different things, and each counts from midnight.
TEST_F(TricksTest, WhatIsLaidAsideOverMidnightBringsNothing) {
    constexpr int kDay = 24 * 3600, kMinutes = 600, kStages = 5;
    // Puts up again the ten levels that the mine had before it was torn down.
    const auto build = [&] {
        for (int level = 1; level <= 10; ++level)
            EXPECT_EQ(level == 1 ? Do(RouteName::CreateBuilding, Msg::CreateBuilding{kMine, 2101, true})
                                 : Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{kMine, true}),
                      "");
    };
    for (int day = 0; day < kStages; ++day) {
        const auto now = static_cast<int64_t>(Clock::UnixTime());
        // Dividing and multiplying by a day gives the last midnight, and one day more the next. At
        // 1,000,000 that is 12 * 86,400 = 1,036,800, so the leap is 36,200 seconds and ends ten
        // minutes before midnight.
        Leap(static_cast<double>((now / kDay + 1) * kDay - kMinutes - now));
        const int64_t before = Count()["points"];
        // What the player has is laid aside before midnight: the mine is torn down, soldiers are
        // in a promotion and others lie wounded. After midnight everything is taken back. If the
        // new day counted that as growth, points could be had every night for the same buildings
        // and soldiers.
        EXPECT_EQ(Do(RouteName::DestoryBuild, Msg::DestoryBuild{kMine}), "");
        EXPECT_EQ(Do(RouteName::InstantDestoryBuild, Msg::InstantDestoryBuild{kMine}), "");
        EXPECT_EQ(Do(RouteName::TrainTroops, Msg::TrainTroops{kBarracks, kLancers, 50, false, 1}), "");
        Msg::InjuredSoldiers wounded{.usemoney = true};
        wounded.soldiers.Set(kLancers, 100);
        With([&](Player& player) { player.Get<Msg::SoldierList>().WoundedSoldiers = wounded.soldiers; });
        // From ten minutes before midnight to ten minutes after it.
        Leap(2 * kMinutes);
        EXPECT_EQ(Do(RouteName::CancelTraining, Msg::CancelTraining{kBarracks}), "");
        EXPECT_EQ(Do(RouteName::InjuredSoldiers, wounded), "");
        build();
        EXPECT_LE(Count()["points"], before) << "after day " << day;
        // The daily task for growing strong must not count regained strength either.
        for (const auto& task : Of<Msg::DailyTasks>(uid).Tasks)
            if (DailyTaskManager::Instance()->GetDataByID(task->TaskId)->GetTaskType() == TaskKindId::GrowStrong)
                EXPECT_EQ(task->Value, 0);
    }
}

// On a busy midnight some requests are faster than the new day.
TEST_F(TricksTest, TheTasksOfADayArePaidOnce) {
    constexpr int kDay = 24 * 3600;
    // Works on the task for helping allies, counts 5 twice and then claims the reward. The task is
    // looked up by its kind, because its place in the day's list isn't fixed.
    const auto help = [&] {
        for (int time = 0; time < 2; ++time)  // the first one begins the day
            With([](Player& player) { server::ActionCounter(TaskKindId::HelpAllies).Count(player, 5); });
        const auto& today = Of<Msg::DailyTasks>(uid).Tasks;
        const auto helping = std::ranges::find_if(today, [](const auto& task) {
            return DailyTaskManager::Instance()->GetDataByID(task->TaskId)->GetTaskType() == TaskKindId::HelpAllies;
        });
        return Do(RouteName::GetDailyTaskReward, Msg::GetDailyTaskReward{(*helping)->TaskId});
    };
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    Leap(static_cast<double>((now / kDay + 1) * kDay - 1 - now));
    // Moves the clock past midnight while the server's own work for the new day is still to be
    // done, so the request that follows is the one that begins the day.
    Clock::Advance(2);
    EXPECT_EQ(help(), "");
    // Lets the server catch up without time passing. Its new day must not begin the tasks again
    // and forget the reward that was just paid, so the second claim is refused.
    Pass(0);
    EXPECT_EQ(help(), "ErrorCode_AlreadyDone");
}

TEST_F(TricksTest, OnlyAPlayerWhoLearnsToGatherHasADepositBesideTheCity) {
    constexpr int kMetal = 300101, kCrystals = 300501;
    // Makes the lesson in gathering the player's only main task, in the given state, and asks for
    // a deposit. The deposit is the player's own if the tile on the map names the player as owner.
    const auto isHis = [&](int deposit, int state) {
        With([state](Player& player) {
            const int lesson = ServerConfigManager::Instance()->GetCollectionPointSpecialTreatmentID();
            player.Get<Msg::MainTasks>().Tasks = {
                MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = lesson, .State = state})};
        });
        const auto found = Ask<Msg::GuidCollectPointResult>(RouteName::GetGuidCollectPoint,
                                                            Msg::GetGuidCollectPoint{.collectId = deposit});
        return With([&](Player& player) {
            return server::Atlas(player.world).At(MapTile::Of(found.point))->owner == player.uid;
        });
    };
    // Only the first combination may succeed: the lesson must be running, and the deposit must be
    // metal. A finished lesson or a deposit of crystals gets no tile reserved for the player.
    EXPECT_TRUE(isHis(kMetal, TaskState::Running));
    EXPECT_FALSE(isHis(kMetal, TaskState::Done));
    EXPECT_FALSE(isHis(kCrystals, TaskState::Running));
}

TEST_F(TricksTest, AMineTakesWhatItHoldsAlong) {
    Fill(kReactor, 5000);
    EXPECT_EQ(Do(RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{kReactor, kFreePlot}), "");
    Leap(3600);
    const int64_t energy = Count()["resource 2"];
    EXPECT_EQ(Do(RouteName::GainResource, Msg::GainResource{kFreePlot}), "");
    // More than the 5000 must arrive, because the mine has produced for an hour on its new block.
    EXPECT_GT(Of<Msg::ResourceInfo>(uid).resources[2], kRiches + 5000) << "and goes on working";
    // Collecting moves the stock into the purse, so the sum of both stays the same.
    EXPECT_EQ(Count()["resource 2"], energy);
}

TEST_F(TricksTest, NothingIsSoldForMoreThanItCosts) {
    Leap(4 * 24 * 3600);  // the first offers for what lies about in the bag
    for (const auto& [item, goods] : ShopManager::Instance()->GetAllDataDict()) {
        // With empty resources, whatever the purse holds after the sale has come from this item.
        With([](Player& player) { player.Get<Msg::ResourceInfo>().resources.assign(5, 0); });
        const int64_t before = Of<Msg::ResourceInfo>(uid).money;
        // Items that can't be bought, or can't be sold again, are passed over.
        if (!Do(RouteName::BuyItem, Msg::BuyItem{item, 1}).empty() ||
            !Do(RouteName::SellItem, Msg::SellItem{item, 1}).empty())
            continue;
        const auto purse = Of<Msg::ResourceInfo>(uid);
        int64_t gained = 0;
        for (const int64_t amount : purse.resources) gained += PriceOfResource(amount);
        // The resources are converted into crystals and compared with what the trade cost. The
        // comparison is strict, so an even exchange would fail too.
        EXPECT_LT(gained, before - purse.money) << item;
    }
}

TEST_F(TricksTest, ShortWorkIsNotFreeOfCharge) {
    const auto paid = [&](const std::function<void()>& work) {
        const int64_t before = Of<Msg::ResourceInfo>(uid).money;
        work();
        return before - Of<Msg::ResourceInfo>(uid).money;
    };
    // A single soldier is the smallest training. A price by the time saved that is rounded down
    // could become 0 here.
    const Msg::TrainTroops one{kBarracks, kLancers, 1, true};
    EXPECT_GT(paid([&] { EXPECT_EQ(Do(RouteName::TrainTroops, one), ""); }), 0);
}

TEST_F(TricksTest, ALimitForTheDayHoldsInEveryWindow) {
    const int limit = ShopManager::Instance()->GetDataByID(ItemId::Shield3D)->GetSelfLimit();
    // The steps below are made for a limit of 2, so another value in the table stops the test
    // here.
    ASSERT_EQ(limit, 2);
    EXPECT_EQ(Do(RouteName::BuyItem, Msg::BuyItem{ItemId::Shield3D, 1}), "");
    // This buys the shield and uses it at once. Together with the one from the shop it makes two,
    // so the third purchase is refused in either window.
    EXPECT_EQ(Do(RouteName::UseBuffItem, Msg::UseBuffItem{ItemId::Shield3D, 1, true}), "");
    EXPECT_EQ(Do(RouteName::UseBuffItem, Msg::UseBuffItem{ItemId::Shield3D, 1, true}), "ErrorCode_LimitReached");
    EXPECT_EQ(Do(RouteName::BuyItem, Msg::BuyItem{ItemId::Shield3D, 1}), "ErrorCode_LimitReached");
    // Without the last flag nothing is bought: this uses up the shield from the first purchase,
    // which the limit doesn't concern.
    EXPECT_EQ(Do(RouteName::UseBuffItem, Msg::UseBuffItem{ItemId::Shield3D, 1}), "")
        << "an item in the bag can be used";
    Leap(24 * 3600);
    EXPECT_EQ(Do(RouteName::BuyItem, Msg::BuyItem{ItemId::Shield3D, 2}), "");
}

TEST_F(TricksTest, AVipLevelWithoutMissionStaminaBuysNone) {
    constexpr int kStamina = 5003043;
    EXPECT_EQ(Do(RouteName::BuyItem, Msg::BuyItem{kStamina, 1}), "");
    // The purchase before shows that the item is for sale to this player. With the effect at 0,
    // the number of purchases allowed is 0 as well.
    server->Change(uid,
                   [](Player& player) { player.Get<Msg::EffectList>().effects.Set(EffectId::StaminaPurchases, 0); });
    EXPECT_EQ(Do(RouteName::BuyItem, Msg::BuyItem{kStamina, 1}), "ErrorCode_LimitReached");
}

TEST_F(TricksTest, AShieldIsRefusedWhileTroopsAttack) {
    // Buys a shield and uses it in one request. The first call below shows that nothing but the
    // attack stands in the way, and the last that the way is free once the march is over.
    const auto hide = [&] { return Do(RouteName::UseBuffItem, Msg::UseBuffItem{ItemId::Shield8H, 1, true}); };
    const int64_t victim = Stranger(1);
    EXPECT_EQ(hide(), "");
    EXPECT_EQ(Send(MarchType::Battle, Home(victim), 50), "");
    EXPECT_EQ(hide(), "ErrorCode_AtWar");
    FinishMarch();
    EXPECT_EQ(hide(), "");
}

TEST_F(TricksTest, TwoSpeedUpsTakeHalfAndThenHalfOfTheRest) {
    constexpr int kForMarches = 1;
    With([](Player& player) { player.Get<Msg::PlayerInfo>().monsterLv = 5; });
    EXPECT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 50), "");
    const auto left = [&] { return Marches().at(0)->endTime - static_cast<int64_t>(Clock::UnixTime()); };
    With([](Player& player) {
        // Changes the server's own record of the march, so that exactly 400 seconds are left and
        // the halves come out even.
        auto& march = player.world.Get<server::March>(server::March::AllOf(player).at(0)->id);
        march.end = player.Now() + 400;
    });
    Msg::QuickUseItems two{.quickUseId = kForMarches, .targetId = Marches().at(0)->id, .IsBuy = true};
    // Both speed-ups travel in one request. Each takes half of what is left at its turn, 400 to
    // 200 to 100; adding up their shares would end the march at once.
    two.items.Set(ItemId::SpeedUpMarch50, 2);
    EXPECT_EQ(Do(RouteName::QuickUseItem, two), "");
    EXPECT_EQ(left(), 100);
}

TEST_F(TricksTest, APaidResetNeedsAnExpeditionThatCanBeReplaced) {
    const auto reset = [&] { return Do(RouteName::ResetArchaeologys, Msg::ResetArchaeologys{}); };
    std::vector<int> before;
    for (const auto& task : Of<Msg::ArchaeologysTaskList>(uid).Tasks) before.push_back(task->TaskId);
    EXPECT_EQ(reset(), "");
    // None of the new tasks may be one that was on the list before the reset, or the player would
    // have paid for the same again.
    for (const auto& task : Of<Msg::ArchaeologysTaskList>(uid).Tasks)
        EXPECT_EQ(std::ranges::count(before, task->TaskId), 0) << "the player has just had it";
    // Now each task is under way, so a reset would have nothing to replace and must be refused
    // before it costs anything.
    With([](Player& player) {
        for (const auto& task : player.Get<Msg::ArchaeologysTaskList>().Tasks) task->State = 1;
    });
    EXPECT_EQ(reset(), "ErrorCode_Busy");
}

// The same cheap work is begun, helped and given up.
TEST_F(TricksTest, HonourForHelpingHasALimitEachDay) {
    constexpr int kMaxInADay = 500, kUpgrade = 2;
    const int64_t friendOfHis = Ally(0);
    With(friendOfHis, [](Player& player) {
        server::City(player).Open({kMine});
        server::City(player).SetLevelId(kMine, 2101);
        player.Get<Msg::ResourceInfo>().resources.assign(5, kRiches);
    });
    // Returns the honour that the player gains in so many rounds. In each, the friend begins the
    // upgrade, asks for help, is helped and gives the work up, so the next round can begin it
    // again.
    const auto help = [&](int times) {
        const int before = Of<Msg::PlayerInfo>(uid).allianceScore;
        for (int time = 0; time < times; ++time) {
            EXPECT_EQ(Do(friendOfHis, RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}), "");
            EXPECT_EQ(
                Do(friendOfHis, RouteName::AddAllianceHelp, Msg::AddAllianceHelp{.blockId = kMine, .type = kUpgrade}),
                "");
            EXPECT_EQ(Do(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{}), "");
            Do(friendOfHis, RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{kMine});
        }
        return Of<Msg::PlayerInfo>(uid).allianceScore - before;
    };
    // 60 rounds must end at exactly 500: the limit is reached and not exceeded. Three more that
    // day bring nothing, and the next day honour flows again.
    EXPECT_EQ(help(60), kMaxInADay);
    EXPECT_EQ(help(3), 0);
    Leap(24 * 3600);
    EXPECT_GT(help(3), 0);
}

// Help that was asked for follows a building that moves, and work that is left of an alliance can ask the next one.
TEST_F(TricksTest, HelpFindsTheWorkWhereverItIs) {
    constexpr int kUpgrade = 2;
    const int64_t ally = Ally(0);
    // Names the free plot, because that is where the building stands by the time this request is
    // sent.
    const Msg::AddAllianceHelp ask{.blockId = kFreePlot, .type = kUpgrade};
    EXPECT_EQ(Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}), "");
    EXPECT_EQ(Do(RouteName::AddAllianceHelp, Msg::AddAllianceHelp{.blockId = kMine, .type = kUpgrade}), "");
    EXPECT_EQ(Do(RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{kMine, kFreePlot}), "");
    const auto time = [&] { return Of<Msg::UpgradeBuildingList>(uid).jobList.at(0)->needTime; };
    // Read after the move but before the ally helps. A shorter time afterwards shows that the help
    // reached the work on its new block.
    const int before = time();
    EXPECT_EQ(Do(ally, RouteName::AllianceHelpAll, Msg::AllianceHelpAll{}), "");
    EXPECT_LT(time(), before);
    // The move must not make the work look new, or help could be asked for again after each swap.
    EXPECT_NE(Do(RouteName::AddAllianceHelp, ask), "") << "once is enough";
    With([](Player& player) {
        // The player changes the alliance while the work goes on. The help that was asked for
        // belonged to the old one, so the same request is accepted now.
        server::Alliance::Of(player).Part(player.uid);
        server::Alliance::Found(player.world, {.name = "Next", .tag = "NXT", .flag = "101_1_1_101"}, player.uid);
    });
    EXPECT_EQ(Do(RouteName::AddAllianceHelp, ask), "");
}

TEST_F(TricksTest, ThePrizeOfAMilestoneIsForPlayersWhoWereInThen) {
    constexpr int kStrongest = 4, kDaysUntilThen = 13;
    for (int day = 0; day < kDaysUntilThen; ++day) Leap(24 * 3600);
    const Msg::MilestoneGetReward claim{.id = kStrongest};
    const int64_t leaver = With([](Player& player) {
        server::Alliance winner(player.world,
                                player.world.Get<Msg::MilestoneRankList>(kStrongest).rankData.at(0)->allianceId);
        // Swaps a member of the winning alliance for the player after the milestone has ended. The
        // one who has left is entitled to the prize, and the one who has just joined isn't.
        const int64_t member = winner.Get().members.back();
        winner.Part(member);
        winner.Admit(player.uid);
        return member;
    });
    EXPECT_NE(Do(RouteName::MilestoneGetReward, claim), "");
    EXPECT_EQ(Do(leaver, RouteName::MilestoneGetReward, claim), "");
}

TEST_F(TricksTest, AMilestoneEndsOnceItsGoalIsReached) {
    constexpr int kLongNights = 7, kDaysUntilThen = 15, kHusks = 300, kLevel = 20;
    for (int day = 0; day < kDaysUntilThen; ++day) Leap(24 * 3600);
    // Asks for the list before looking for the milestone's record, so an end that is noticed only
    // on such a request counts as well.
    const auto isOver = [this] {
        EXPECT_EQ(Do(RouteName::GetMilestoneList, Msg::GetMilestoneList{}), "");
        return With([](Player& player) { return player.world.Has<Msg::MilestoneData>(kLongNights); });
    };
    EXPECT_FALSE(isOver());
    // Counts 300 husks of level 20 at once, which reaches the goal while the milestone is still
    // running.
    With([](Player& player) { server::ActionCounter(TaskKindId::BeatMonsters).Count(player, kHusks, kLevel); });
    EXPECT_TRUE(isOver());
}

TEST_F(TricksTest, ThePrizeOfAnAllianceIsForMembersWhoHaveCompetedForIt) {
    constexpr int kBestAlliances = 10, kDay = 24 * 3600, kManyPoints = 1'000'000'000;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kBestAlliances);
    // Rounded down to midnight, so the contest made here covers exactly this day.
    const int64_t today = static_cast<int64_t>(Clock::UnixTime()) / kDay * kDay;
    const server::Contest contest(*row, today, today + kDay);
    const int64_t idler = Ally(0);
    // 0 means no place. The alliance comes first through the player's points alone, and its idle
    // member must still get 0.
    const auto placeOf = [&](int64_t who) { return With(who, [&](Player& one) { return contest.PlaceOf(one); }); };
    const int64_t alliance = With([&](Player& player) {
        contest.AddPoints(player, kManyPoints);
        return server::AllianceIdOf(player.world, player.uid);
    });
    EXPECT_EQ(placeOf(uid), 1);
    EXPECT_EQ(placeOf(idler), 0);
    Leap(kDay);
    // Joins after the contest has ended. Belonging to the winning alliance now isn't enough for a
    // place.
    const int64_t latecomer = Stranger(0);
    With(latecomer, [&](Player& player) { server::Alliance(player.world, alliance).Admit(player.uid); });
    EXPECT_EQ(placeOf(latecomer), 0);
}

// Soldiers bring points without end. In a young world, where the bots are still weak, a place in the whole contest must
// cost no less than it brings, together with the marks that are reached on the way.
TEST_F(TricksTest, APlaceInTheContestCostsNoLessThanItBrings) {
    constexpr int kContest = 1, kTraining = 4, kDays = 5, kRuns = 30;
    constexpr double kPriceOfAPoint = 0.045;  // in crystals; TradeTest checks it
    // An award is an item and its number. Crystals count as 1 each, goods at their price in the
    // shop, and things that aren't for sale as nothing.
    const auto worthOf = [](const std::vector<std::vector<int32_t>>& awards) {
        double worth = 0;
        for (const auto& award : awards) {
            const auto goods = ShopManager::Instance()->GetDataByID(award.at(0));
            const bool isForSale = goods && goods->GetDiscountPrice() > 0;
            worth += award.at(1) * (award[0] == ItemId::Diamonds ? 1 : isForSale ? goods->GetDiscountPrice() : 0);
        }
        return worth;
    };
    Leap(kDays * server::kDay);
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kContest);
    const auto today = static_cast<int64_t>(Clock::UnixTime());
    // The clock stands still here: each run moves the contest's period one day back, which gives
    // thirty different rankings without playing them.
    for (int run = 0; run < kRuns; ++run) {  // in each run, other bots do well
        const int64_t end = today - run * server::kDay;
        const server::Contest contest(*row, end - kDays * server::kDay, end);
        for (const auto& prize : contest.Prizes()) {
            // The last place that still gets this prize is the cheapest way to it, so its points
            // are the ones to compare.
            const int place = prize->GetEndRank();
            const int64_t points =
                With([&](Player& player) { return contest.Ranking(player.world, place, place).at(0)->rankValue; });
            // Adds up the awards of the training marks that lie within these points. They are kept
            // apart by ship level, since a player gets those of one level only.
            std::map<int, double> marks;  // by the level of the ship
            for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict())
                if (mark->GetTaskId() == kTraining && mark->GetCondition() <= points)
                    marks[mark->GetUserLevel()] += worthOf(mark->GetAwards());
            // With 100,000 points, for example, the marks and the prize together may be worth at
            // most 4,500 crystals.
            for (const auto& [ship, worth] : marks)
                EXPECT_LE(worth + worthOf(prize->GetAwards()), points * kPriceOfAPoint)
                    << "place " << place << " with ship " << ship;
        }
    }
}

// On the contest's last day, hunts bring points. They take stamina, which isn't for sale. An accomplice's soldiers
// could fall again and again for the price of healing them.
TEST_F(TricksTest, OnlyHuntsBringPointsOnTheDayOfHunting) {
    constexpr int kContest = 1, kDaysBefore = 4, kHuskLevel = 1, kPointsOfALevel = 10;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kContest);
    const auto start = With([&](Player& player) { return server::ActivityRun::Next(player, *row)->start; });
    // Four days and a minute after the start, which is within the fifth and last day.
    Leap(static_cast<double>(start + kDaysBefore * server::kDay) - Clock::UnixTime() + 60);
    LookInPeace();
    const auto pointsFor = [&](MapTile target) {
        const int64_t before = Count()["points"];
        EXPECT_EQ(Send(MarchType::Battle, target, 500), "");
        FinishMarch();
        return Count()["points"] - before;
    };
    const int64_t accomplice = Stranger(100);
    EXPECT_EQ(pointsFor(Home(accomplice)), 0);
    // Makes sure that the accomplice did lose soldiers. Without this, the 0 points could come from
    // a battle that never took place.
    EXPECT_LT(AtHome(accomplice), 100);
    // Level 1 brings 1 * 10 points, so the day does reward a hunt and the 0 above isn't due to a
    // contest that is closed.
    EXPECT_EQ(pointsFor(Put(Wilds::Monster, kHuskLevel)), kHuskLevel * kPointsOfALevel);
}

// Players who are away get the new day only at their next login, but their marches come home at night. Here it is the
// player's second night away.
TEST_F(TricksTest, TheFirstLoadOfTheNightCountsForTheDayOfGathering) {
    constexpr int kContest = 1, kLancersSent = 500;
    Leap(7 * server::kDay);
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kContest);
    const auto start = With([&](Player& player) { return server::ActivityRun::Next(player, *row)->start; });
    // Ten minutes before the midnight that comes one day before the contest. The player then goes
    // offline, and the next leap passes the first night away and stops ten minutes before the
    // contest's start.
    Leap(static_cast<double>(start - server::kDay) - Clock::UnixTime() - 600);
    With([](Player& player) { player.world.online.erase(player.uid); });
    Leap(server::kDay);
    LookInPeace();
    EXPECT_EQ(Send(MarchType::Collect, Put(Wilds::Metal, 1), kLancersSent), "");
    const int64_t before = Count()["points"];
    // The load comes home after midnight. The points must grow although the player hasn't logged
    // in since the contest began.
    for (int hour = 0; hour < 4; ++hour) Leap(3600);
    EXPECT_GT(Count()["points"], before);
}

TEST_F(TricksTest, AHuntOfTheNightCountsForTheRankingThatBeginsThen) {
    constexpr int kBestHunters = 8;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kBestHunters);
    const auto run = With([&](Player& player) { return *server::ActivityRun::Next(player, *row); });
    // The hunt sets out five seconds before the ranking begins. The check of endTime makes sure
    // that it arrives after the start; otherwise the test would miss its case.
    Leap(static_cast<double>(run.start) - Clock::UnixTime() - 5);
    LookInPeace();
    EXPECT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), "");
    EXPECT_GE(Marches().at(0)->endTime, run.start);
    With([](Player& player) { player.world.online.erase(player.uid); });
    Leap(600);
    EXPECT_GT(With([&](Player& player) { return server::Contest(*row, run.start, run.end).PlaceOf(player); }), 0);
}

TEST_F(TricksTest, AContestRewardsPlayersForTheirAllianceAtItsEnd) {
    constexpr int kBestAlliances = 10;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kBestAlliances);
    const auto run = With([&](Player& player) { return server::ActivityRun::Next(player, *row).value(); });
    Leap(static_cast<double>(run.start) - Clock::UnixTime() + 60);
    const int64_t absent = Stranger(0);
    With(absent, [](Player& player) { server::OnEnter::Run(player); });
    // Leaves the present alliance, if there is one, before joining the other. The id 0 stands for
    // none.
    const auto joinAnother = [&](int64_t alliance) {
        With(absent, [&](Player& player) {
            if (const int64_t old = server::AllianceIdOf(player.world, absent))
                server::Alliance(player.world, old).Part(absent);
            server::Alliance(player.world, alliance).Admit(absent);
        });
    };
    const auto compete = [&](int64_t points) {
        With(absent, [&](Player& player) { server::Contest(*row, run.start, run.end).AddPoints(player, points); });
    };
    const auto [winner, second] = With([](Player& player) {
        std::vector<int64_t> open;
        for (const auto& alliance : server::Alliance::All(player.world))
            if (!alliance.IsFull()) open.push_back(alliance.Id());
        return std::pair(open.at(0), open.at(1));
    });
    // The player earns points in both alliances, is in the first when the contest ends and has
    // moved to the second by the next login. Only the membership at the end may count.
    joinAnother(winner);
    compete(2'000'000'000);
    joinAnother(second);
    compete(1'000'000'000);
    joinAnother(winner);
    Leap(static_cast<double>(run.end - run.start));
    joinAnother(second);
    With(absent, [](Player& player) { server::OnEnter::Run(player); });
    // Collects the place named in each reward mail. Exactly one "1" is expected: neither the
    // points for the second alliance nor the late move may bring another mail.
    std::vector<std::string> places;
    for (const auto& mail : Of<Msg::MailList>(absent).Mails)
        if (mail->ContentStrId == SystemMailId::RewardsOfAlliance) places.push_back(mail->ContentArgs.at(1));
    EXPECT_EQ(places, std::vector<std::string>{"1"});
}

TEST_F(TricksTest, ADissolvedAllianceLeavesTheRanking) {
    constexpr int kBestAlliances = 10;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kBestAlliances);
    With([&](Player& player) {
        const auto run = server::ActivityRun::Next(player, *row).value();
        const server::Contest contest(*row, run.start, run.end);
        const auto own = server::Alliance::Found(player.world, {.name = "Brief", .tag = "BRF"}, player.uid);
        contest.AddPoints(player, 1'000'000'000);
        EXPECT_EQ(contest.Ranking(player.world, 1, 1).at(0)->allianceName, "Brief");
        // The founder was its only member, so leaving dissolves the alliance. It must vanish from
        // the ranking, where it was first, as well as from the list of alliances.
        server::Alliance(own).Part(player.uid);
        for (const auto& line : contest.Ranking(player.world, 1, 100)) EXPECT_NE(line->id, own.Id());
        for (const auto& alliance : server::Alliance::All(player.world)) EXPECT_NE(alliance.Id(), own.Id());
    });
}

TEST_F(TricksTest, ACastleRewardsMembersWhoWereThereWhenItWasTaken) {
    constexpr int kCapital = 2;
    constexpr int64_t kFirstDayOfWar = 4, kDaysOfWar = 2;
    const int64_t ally = Ally(0);
    // The day of the world's birth is day 1, so the fourth day begins three days after it.
    const int64_t start =
        With([](Player& player) { return server::WorldBirth(player.world); }) + (kFirstDayOfWar - 1) * server::kDay;
    With([](Player& player) { server::QuietenNeighbours(player.world); });
    Leap(start - With([](Player& player) { return player.Now(); }) + 60);
    With([](Player& player) {
        server::Conquer(player.world, server::Kingdom::Of(player.world).Find(kCapital), player.uid);
    });
    Leap(60);
    // Joins a minute after the conquest, when the war is still going on, so only the moment of the
    // conquest tells the two allies apart.
    const int64_t latecomer = Ally(0);
    Leap(kDaysOfWar * server::kDay);
    const auto prizes = [this](int64_t who) {
        // Counts only mails with something attached; news of the victory without a prize doesn't
        // matter here.
        return std::ranges::count_if(Of<Msg::MailList>(who).Mails, [](const auto& mail) {
            return mail->ContentStrId == SystemMailId::CastleWon && !mail->Items.empty();
        });
    };
    EXPECT_EQ(prizes(ally), 1);
    EXPECT_EQ(prizes(latecomer), 0);
}

TEST_F(TricksTest, LettersOfStrangersPushNoFriendOut) {
    constexpr size_t kMaxLetters = 100;
    constexpr int kInAMinute = 12;
    const int64_t pal = Stranger(0);
    const auto write = [&](int64_t from, int64_t to) {
        With(from, [](Player& player) { server::City(player).SetLevelId(1, 110); });  // new players can't write yet
        return Do(from, RouteName::SendMail, Msg::SendMail{.uids = {to}, .content = "Hello!"});
    };
    EXPECT_EQ(write(pal, uid), "") << "they know each other";
    // Twelve letters in a minute are allowed and the thirteenth is refused. As both have now
    // written to each other, the pal is no stranger.
    for (int letter = 0; letter < kInAMinute; ++letter) EXPECT_EQ(write(uid, pal), "");
    EXPECT_EQ(write(uid, pal), "ErrorCode_TooEarly");
    // Each letter has a new sender, so the limit for a single writer doesn't apply. These are 101
    // letters, and with the pal's there are 102 for 100 places.
    for (size_t letter = 0; letter <= kMaxLetters; ++letter)
        EXPECT_EQ(write(With([](Player& player) { return player.world.NewId(); }), uid), "");
    auto letters = Of<Msg::MailList>(uid).Mails;
    // Mails without a sender come from the game and aren't letters. The pal's letter is the oldest
    // of the rest and must still be there, so two of the strangers' had to go.
    std::erase_if(letters, [](const auto& mail) { return mail->SendUid == 0; });
    EXPECT_EQ(letters.size(), kMaxLetters);
    EXPECT_EQ(letters.front()->SendUid, pal);
}

TEST_F(TricksTest, APlayerCannotPushTheAlliesLinesOutOfTheChat) {
    constexpr int kInAPeriod = 30, kPeriod = 300;
    const auto say = [&](int64_t who) {
        return Do(who, RouteName::SendChat,
                  Msg::SendChat{ChatChannelType::ChatTypeAlliance,
                                MakeRef<Msg::ChatContent>(Msg::ChatContent{ChatContentType::ChatNormal, "Hello!"})});
    };
    const int64_t ally = Ally(0);
    // 30 lines fill the ally's share for the period and the next is refused. The limit belongs to
    // the writer, so the player can still speak.
    for (int line = 0; line < kInAPeriod; ++line) EXPECT_EQ(say(ally), "");
    EXPECT_EQ(say(ally), "ErrorCode_WritesMuch");
    EXPECT_EQ(say(uid), "");
    const int64_t alliance = Of<server::Membership>(uid).alliance;
    const auto isHeard = [&](int64_t who) {
        return std::ranges::any_of(Of<Msg::ChatMsgs>(alliance).Msgs,
                                   [who](const auto& line) { return line->sender->Uid == who; });
    };
    // The ally uses the full share twelve more times, which makes 360 further lines after the
    // player's single one. That line has to stay in the history.
    for (int period = 0; period < 12; ++period) {
        Leap(kPeriod);
        for (int line = 0; line < kInAPeriod; ++line) EXPECT_EQ(say(ally), "");
    }
    EXPECT_TRUE(isHeard(uid)) << "a single member can't fill the history";
}

TEST_F(TricksTest, OnlyPlayersWhoMaySeeAMarchAreToldOfIt) {
    const int64_t stranger = Stranger(100), target = Stranger(1);
    const std::string march = SendAs(stranger, MarchType::Battle, Home(target), 50);
    // Asks in two ways, for the march's looks and for its details. Both must agree, or one request
    // would reveal what the other one hides.
    const auto knows = [&] {
        const auto looks = Ask<Msg::MarchExteriorS2C>(RouteName::MarchExteriorC2S, Msg::MarchExteriorC2S{{march}});
        const auto detail = Ask<Msg::S2CWorldGetMarch>(RouteName::WorldGetMarch, Msg::C2SWorldGetMarch{march});
        EXPECT_EQ(looks.marchs.empty(), !detail.detail);
        return !looks.marchs.empty();
    };
    // The march goes from one stranger to another, so knowing its id isn't enough until the player
    // looks at the map.
    EXPECT_FALSE(knows());
    LookInPeace();
    EXPECT_TRUE(knows()) << "it is on the player's map";
}

// The points of bots are computed by their present level, which grows.
TEST_F(TricksTest, PastWinnersOfTheContestStayTheSame) {
    constexpr int kContest = 1;
    const auto row = ActivityCenterManager::Instance()->GetDataByID(kContest);
    const auto run = With([&](Player& player) { return *server::ActivityRun::Next(player, *row); });
    Leap(static_cast<double>(run.end) - Clock::UnixTime() - 60);
    With([&](Player& player) {
        const server::Contest contest(*row, run.start, run.end);
        // Adds a tenth more than the leader has, such as 1100 for 1000, a minute before the end,
        // so that the player wins.
        contest.AddPoints(player, contest.Ranking(player.world, 1, 1).at(0)->rankValue * 11 / 10);
    });
    const auto winners = [&] {
        const auto history =
            Ask<Msg::ActHistoryRankInfo>(RouteName::ActHistoryRank, Msg::GetActHistoryRank{.activityId = kContest});
        std::vector<std::pair<int64_t, int64_t>> scores;
        for (const auto& winner : history.ranks.back()->ranks) scores.emplace_back(winner->id, winner->rankValue);
        return scores;
    };
    // After this leap, the past contest is in the history. The bots go on growing during the next
    // 28 days, so ids and points would differ if the old ranking were computed again by their new
    // level.
    Leap(22 * server::kDay);  // the next contest is announced
    const auto before = winners();
    EXPECT_EQ(before.at(0).first, uid);
    Leap(28 * server::kDay);
    EXPECT_EQ(winners(), before);
}

}  // namespace
