#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/DeviceClock.h"
#include "engine/data/Database.h"
#include "gds/ServerConfig.h"
#include "protocol/RouteName.h"
#include "rules/BuffId.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/RankingKind.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/events/Tasks.h"
#include "server/hero/Exploration.h"
#include "server/hero/Heroes.h"
#include "server/social/Mail.h"
#include "server/world/map/Homes.h"
#include "server/world/map/Views.h"
#include "tests/world/server/RealmTest.h"

// What the server has acknowledged or begun outlasts whatever happens to its machine.

namespace {

// The timers that have fired, by number, with the server's time at that moment.
std::map<int64_t, int64_t> happened;
int64_t thirteenFrom = 0;  // the server's time until which timer 13 fails
const server::Timer promised("TestPromised", [](server::Player& player, int64_t number) {
    server::Require(number != 13 || player.Now() > thirteenFrom, "not yet");
    player.Get<Msg::PlayerInfo>().level = static_cast<int32_t>(number);
    happened[number] = player.Now();
});

struct Treasure {
    int coins = 0;
    BOUND_RECORD(Treasure)
};
BIND(Treasure, coins)

std::string WorldFile() { return Files::PrivateFolder() + "/server/world.sqlite"; }

void DamageIn(const std::string& file, const std::string& kind, int64_t id) {
    Database(file).Run("INSERT OR REPLACE INTO Records VALUES(?, ?, ?)", {kind, id, "\xFF"});
}

// Damages a record in the world's file and in its copy, while the server is off. So the record stays unreadable.
void DamageForGood(const std::string& kind, int64_t id) {
    DamageIn(WorldFile(), kind, id);
    Files::Copy(WorldFile(), WorldFile() + ".copy");
}

// Overwrites a part of the world's file, while the server is off.
void Overwrite(int64_t place, const std::string& bytes) {
    std::fstream file(WorldFile(), std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(place);
    file << bytes;
}

// Returns the places of the pages that hold the rows of a table or an index.
std::vector<int64_t> PagesOf(const std::string& name) {
    std::vector<int64_t> places;
    constexpr const char* kPages = "SELECT pgoffset AS place FROM dbstat WHERE name = ? AND pagetype = 'leaf'";
    for (const auto& page : Database(WorldFile()).Select(kPages, {name})) places.push_back(page["place"].As<int64_t>());
    return places;
}

constexpr size_t kPageSize = 4096;

// Nothing can be stored while one of them lasts.
struct Trouble {
    const char* name;
    std::function<void()> begin, end;
};

std::vector<Trouble> Troubles() {
    static std::optional<Database> other;
    static rlimit before{};
    std::signal(SIGXFSZ, SIG_IGN);
    return {{"another program holds the file",
             [] {
                 other.emplace(WorldFile());
                 other->Run("BEGIN EXCLUSIVE");
             },
             [] { other.reset(); }},
            {"the disk is full",  // no file can be written any more
             [] {
                 getrlimit(RLIMIT_FSIZE, &before);
                 const rlimit none{0, before.rlim_max};
                 setrlimit(RLIMIT_FSIZE, &none);
             },
             [] { setrlimit(RLIMIT_FSIZE, &before); }}};
}

class KeepingTest : public OnlineTest {
protected:
    void InWorld(const std::function<void(server::World&)>& step) { server->Change(step); }
    // Makes a copy of the world and returns whether it has replaced the one before.
    bool Copy() {
        const std::string copy = WorldFile() + ".copy";
        const auto time = [&] {
            return Files::Exists(copy) ? std::filesystem::last_write_time(copy) : std::filesystem::file_time_type();
        };
        const auto before = time();
        InWorld([](server::World& world) { world.CheckFile(); });
        KillServer();  // waits for the copy
        StartServer();
        return time() != before;
    }
    int Send(int guide) {
        return Ask<Msg::Result>(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {guide}}).errorCode;
    }
    bool HasGuide(int guide) {
        int count = 0;
        server->Change(uid, [&](server::Player& player) {
            count = static_cast<int>(std::ranges::count(player.Get<Msg::GuidTypeData>().guidType, guide));
        });
        return count == 1;
    }
};

TEST_F(KeepingTest, WhatIsDueWaitsUntilItCanBeStored) {
    LogIn();
    for (const Trouble& trouble : Troubles()) {
        SCOPED_TRACE(trouble.name);
        happened.clear();
        thirteenFrom = std::numeric_limits<int64_t>::max();
        int64_t due = 0;
        server->Change(uid, [&](server::Player& player) {
            due = player.Now() + 10;
            for (const int number : {13, 14, 15}) promised.Start(player, number, due);
        });
        Pass(8);
        trouble.begin();
        Pass(10);
        const auto start = std::chrono::steady_clock::now();
        for (int time = 0; time < 50; ++time) EXPECT_GT(Send(100), 0) << "it must not be acknowledged";
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4))
            << "and sessions don't wait for each other";
        happened.clear();  // what could not be stored has not happened
        trouble.end();
        Pass(70);
        EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{14, due}, {15, due}}))
            << "and the one that fails holds up no other";
        EXPECT_FALSE(HasGuide(100));
        EXPECT_TRUE(IsInGame());
    }
}

TEST_F(KeepingTest, ATimerThatFailsIsTriedAgain) {
    LogIn();
    happened.clear();
    server->Change(uid, [&](server::Player& player) {
        thirteenFrom = player.Now() + 2 * 3600;
        promised.Start(player, 13, player.Now() + 10);
    });
    Pass(2 * 3600, 60);
    EXPECT_TRUE(happened.empty());
    Pass(24 * 3600, 600);
    EXPECT_EQ(happened.size(), 1u);
}

TEST_F(KeepingTest, AFaultCostsThePlayerOnlyItsFeature) {
    LogIn();
    int greeted = 0;
    const InThisTest<server::OnEnter> faulty([](server::Player& player) {
        player.Get<Msg::PlayerInfo>().level = 99;
        throw std::runtime_error("a faulty feature");
    });
    const InThisTest<server::OnEnter> sound([&](server::Player&) { ++greeted; });
    const InThisTest<server::OnNewDay> faultyDay([](server::Player&) { throw std::runtime_error("a faulty day"); });
    KillServer();
    DamageForGood(server::KindOf<Msg::GuidTypeData>().name, uid);
    Clock::Advance(24 * 3600);
    StartServer();
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    ASSERT_TRUE(Wait([&] { return IsInGame(); }));
    Pass(1);
    EXPECT_GE(greeted, 1);
    server->Change(uid, [](server::Player& player) {
        EXPECT_NE(player.Get<Msg::PlayerInfo>().level, 99) << "nothing of a part that has failed stays";
    });
    EXPECT_GT(Send(100), 0) << "what no copy can read either is not begun anew";
}

TEST_F(KeepingTest, ADamagedRecordCostsOthersOnlyTheSightOfItsOwner) {
    LogIn();
    const auto lookAt = [&](const Msg::WPoint& point) {
        return Ask<Msg::S2CWorldGet>(RouteName::WorldGet,
                                     Msg::C2SWorldGet{.point = MakeRef<Msg::WPoint>(point), .viewLv = 1})
            .nodes.size();
    };
    const auto countRanked = [&](int ranking) {
        return Ask<Msg::RankS2C>(RouteName::GetRankC2S,
                                 Msg::GetRankC2S{.rankType = ranking, .startRank = 1, .endRank = 200})
            .ranks.size();
    };
    const auto countContests = [&] {
        std::vector<int> activities;
        server->Change(uid, [&](server::Player& player) {
            for (const auto& info : player.Get<Msg::ActivityCenterData>().activity) activities.push_back(info->id);
        });
        return std::ranges::count_if(activities, [&](int id) {
            const Msg::GetActCurRank request{.activityId = id, .startRank = 1, .endRank = 100};
            return Ask<Msg::ActRankInfo>(RouteName::GetActCurRank, request).ErrorCode == 0;
        });
    };
    lookAt({1, 600, 600});  // brings the neighbours
    int64_t neighbour = 0;
    Msg::WPoint home;
    InWorld([&](server::World& world) {
        const auto players = world.Ids<Msg::PlayerInfo>();
        neighbour = *std::ranges::find_if(players, [&](int64_t id) { return server::IsNeighbour(world, id); });
        server::Player viewer(world, uid);
        home = *server::HomeOf(world, neighbour).For(viewer);
    });
    const size_t nodes = lookAt(home), players = countRanked(RankingKind::PlayerPower),
                 alliances = countRanked(RankingKind::AlliancePower);
    const auto contests = countContests();
    ASSERT_GT(std::min({nodes, players, alliances}), 1u);
    ASSERT_GT(contests, 0);
    KillServer();
    const std::string sound = Files::ReadText(WorldFile());
    for (const std::string& kind : {server::KindOf<Msg::PlayerInfo>().name, server::KindOf<Msg::PlayerBaseInfo>().name,
                                    server::KindOf<server::Membership>().name}) {
        SCOPED_TRACE(kind);
        DamageForGood(kind, neighbour);
        StartServer();
        OvrenNetworkManager::Instance()->StartConnectWebSocket();
        ASSERT_TRUE(Wait([&] { return IsInGame(); }));
        EXPECT_GE(lookAt(home) + 1, nodes);
        EXPECT_GE(countRanked(RankingKind::PlayerPower) + 1, players);
        EXPECT_EQ(countRanked(RankingKind::AlliancePower), alliances);
        EXPECT_EQ(countContests(), contests);
        EXPECT_GT(Ask<Msg::SearchPlayerResult>(RouteName::SearchPlayer, Msg::SearchPlayer{.name = "a"}).players.size(),
                  1u);
        KillServer();
        EXPECT_EQ(Database(WorldFile())
                      .Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {kind, neighbour})
                      .at(0)["content"],
                  Value("\xFF"))
            << "a later version may be able to read it";
        Files::Write(WorldFile(), sound);
    }
}

TEST_F(KeepingTest, ALastingFaultIsLoggedOnceAMinute) {
    LogIn();
    const InThisTest<server::OnEnter> faulty([](server::Player&) { throw std::runtime_error("a lasting fault"); });
    int lines = 0;
    const auto usualLog = SetLogSink(
        [&](LogLevel, std::string_view line) { lines += line.find("a lasting fault") != std::string_view::npos; });
    const auto enter = [&] { server->Change(uid, [](server::Player& player) { server::OnEnter::Run(player); }); };
    for (int i = 0; i < 5; ++i) enter();
    EXPECT_EQ(lines, 1);
    Pass(61);
    enter();
    EXPECT_EQ(lines, 2);
    SetLogSink(usualLog);
}

TEST_F(KeepingTest, WhatAnOperatorChangesCountsAtOnce) {
    constexpr int kChest = 5;
    LogIn();
    happened.clear();
    int64_t due = 0;
    server->Change(uid, [&](server::Player& player) {
        player.world.Get<Treasure>(kChest).coins = 1;
        due = player.Now() + 200;
        for (const int number : {1, 2, 3}) promised.Start(player, number, due);
    });
    Database other(WorldFile());
    other.Run("UPDATE Records SET content = '{\"coins\":7}' WHERE kind = 'Treasure'");
    other.Run("UPDATE Timers SET time = time - 100 WHERE name = 'TestPromised' AND number = 1");
    other.Run("DELETE FROM Timers WHERE name = 'TestPromised' AND number = 2");
    other.Run("UPDATE Timers SET owner = NULL WHERE name = 'TestPromised' AND number = 3");  // this one never runs
    InWorld([](server::World& world) { EXPECT_EQ(++world.Get<Treasure>(kChest).coins, 8); });
    Pass(400);
    EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{1, due - 100}}));
}

TEST_F(KeepingTest, AChangeWaitsForThatOfAnOperator) {
    constexpr int kChest = 5;
    InWorld([](server::World& world) { world.Get<Treasure>(kChest).coins = 1; });
    Database other(WorldFile());
    other.Run("BEGIN IMMEDIATE");
    other.Run("UPDATE Records SET content = '{\"coins\":7}' WHERE kind = 'Treasure'");
    std::thread commit([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        other.Run("COMMIT");
    });
    InWorld([](server::World& world) { EXPECT_EQ(++world.Get<Treasure>(kChest).coins, 8); });
    commit.join();
}

TEST_F(KeepingTest, AWorldWithDuplicatesAndFewerColumnsGoesOn) {
    LogIn();
    EXPECT_EQ(Send(1), 0);
    KillServer();
    for (const char* statement :
         {"DROP INDEX AccountsTwice", "ALTER TABLE Accounts DROP COLUMN suspended",
          "CREATE TABLE AccountsDuplicates(row INTEGER PRIMARY KEY, name, token, uid, since)",
          "CREATE TRIGGER AccountsInserted AFTER INSERT ON Accounts BEGIN INSERT INTO AccountsDuplicates(name, token) "
          "VALUES(NEW.name, NEW.token); END",
          "INSERT INTO Records SELECT kind || '.duplicate', id, content FROM Records"})
        Database(WorldFile()).Run(statement);
    StartServer();
    server->GetAccounts().SetSuspended("nobody", true);
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    ASSERT_TRUE(Wait([&] { return IsInGame(); }));
    EXPECT_TRUE(HasGuide(1));
    EXPECT_EQ(Database(WorldFile())
                  .Select("SELECT kind FROM Records WHERE kind LIKE '%.duplicate' UNION "
                          "SELECT name FROM sqlite_master WHERE name LIKE '%Duplicates' OR type = 'trigger'")
                  .size(),
              0u);
}

TEST_F(KeepingTest, NewIdsGoOnAboveThoseInUseButNotAboveComputedOnes) {
    int64_t last = 0;
    const auto startWith = [&](int64_t record) {
        KillServer();
        Database(WorldFile()).Run("INSERT INTO Records VALUES('Treasure', ?, '{}')", {record});
        StartServer();
        InWorld([&](server::World& world) { last = world.NewId(); });
    };
    startWith(200'000);
    EXPECT_EQ(last, 200'001);
    startWith(2'081'800'100);
    EXPECT_EQ(last, 200'002);
    KillServer();
    Database(WorldFile()).Run("UPDATE sqlite_sequence SET seq = 430020715612981");  // as in a world of earlier versions
    startWith(430'020'715'800'000);
    EXPECT_EQ(last, 430'020'715'800'001);
}

TEST_F(KeepingTest, UnknownRecordsAreNamedAtTheStart) {
    KillServer();
    for (const int id : {1, 2}) Database(WorldFile()).Run("INSERT INTO Records VALUES('Purse', ?, '{}')", {id});
    int lines = 0;
    const auto usualLog = SetLogSink(
        [&](LogLevel, std::string_view line) { lines += line.find("doesn't know Purse") != std::string_view::npos; });
    StartServer();
    SetLogSink(usualLog);
    EXPECT_EQ(lines, 1);
}

TEST_F(KeepingTest, AWorldOfANewerVersionIsLeftAlone) {
    KillServer();
    Database(WorldFile()).Run("PRAGMA user_version = 1000");
    EXPECT_THROW(server::World{WorldFile()}, std::runtime_error);
}

// Something that a player begins, and the expected state after it has ended.
struct Undertaking {
    const char* name;
    std::function<void()> begin;
    std::function<int64_t(Player& player)> state;
    int64_t atItsEnd;
};

class UndertakingTest : public RealmTest, public testing::WithParamInterface<int> {
protected:
    static constexpr int kLaboratory = 4, kMine = 101, kHero = 20001, kExpedition = 1, kTech = 101;
    static constexpr int64_t kDay = 24 * 3600;

    void SetUp() override {
        RealmTest::SetUp();
        LookInPeace();
        With([](Player& player) {
            player.Get<Msg::ResourceInfo>().resources.assign(5, 100'000'000);
            player.Get<Msg::ResourceInfo>().money = 100'000;
            server::City city(player);
            city.Open({kLaboratory, kMine});
            city.SetLevelId(kLaboratory, 412);
            city.SetLevelId(kMine, 2101);
            player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(city.RowOn(kMine)->GetType());
            server::Heroes(player).JoinOrAddShards(kHero);
            player.Get<Msg::ExpeditionList>().curExpeditionId = 110;
            server::OpenExplorations(player);
            player.Get<Msg::ArchaeologysTaskList>().Tasks.at(0)->TaskId = kExpedition;
            server::DropShield(player);
        });
    }

    std::vector<Undertaking> All() {
        const auto ask = [this](std::string_view route, const auto& request) {
            return [=, this] { Do(uid, route, request); };
        };
        const int64_t today = static_cast<int64_t>(Clock::UnixTime()) / kDay;
        return {
            {"a building", ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}),
             [](Player& player) { return server::City(player).RowOn(kMine)->GetLevel(); }, 2},
            {"a research", ask(RouteName::Research, Msg::Research{.techId = kTech}),
             [](Player& player) { return player.Get<Msg::TechnologyInfo>().TechnologyLvls.Contains(kTech); }, true},
            {"an expedition", ask(RouteName::StartArchaeologys, Msg::StartArchaeologys{kExpedition, {kHero}}),
             [](Player& player) { return server::TaskKind::Reached(player, {TaskKindId::Explore, {1}}); }, 1},
            {"a shield", ask(RouteName::UseBuffItem, Msg::UseBuffItem{ItemId::Shield8H, 1, true}),
             [](Player& player) { return server::City(player).Effect(EffectId::BattleProtect); }, 0},
            {"a march", [this] { EXPECT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), ""); },
             [](Player& player) { return std::ssize(server::March::AllOf(player)); }, 0},
            {"the stamina that it has cost", [] {},
             [](Player& player) { return player.Get<Msg::StrengthData>().actionPower; }, 100},
            {"two midnights", [] {}, [](Player& player) { return player.Get<Msg::DailyTasks>().NextSec; },
             (today + 3) * kDay},
        };
    }
    int64_t StateOf(const Undertaking& one) {
        return With([&](Player& player) { return one.state(player); });
    }
};

TEST_P(UndertakingTest, EndsAsSoonAsThatCanBeStored) {
    const std::vector<Undertaking> all = All();
    for (const Undertaking& one : all) one.begin();
    for (const Undertaking& one : all) EXPECT_NE(StateOf(one), one.atItsEnd) << one.name;
    const Trouble trouble = Troubles().at(GetParam());
    trouble.begin();
    Leap(2 * kDay);
    Pass(10);
    trouble.end();
    Pass(100);
    for (const Undertaking& one : all) EXPECT_EQ(StateOf(one), one.atItsEnd) << one.name;
}

TEST_P(UndertakingTest, EndsInTimeAlthoughThePagesOfItsTimersAreLost) {
    const std::vector<Undertaking> all = All();
    for (const Undertaking& one : all) one.begin();
    KillServer();
    for (const int64_t place : PagesOf(GetParam() == 0 ? "Timers" : "TimersTwice"))
        Overwrite(place, std::string(kPageSize, '\0'));
    StartServer();
    Leap(2 * kDay);
    Pass(100);
    for (const Undertaking& one : all) EXPECT_EQ(StateOf(one), one.atItsEnd) << one.name;
}
INSTANTIATE_TEST_SUITE_P(Troubles, UndertakingTest, testing::Values(0, 1));

class FaultyRealmTest : public RealmTest {
protected:
    static constexpr int kRallyPlot = 7, kRallyBuilding = 707;

    void Damage(const std::string& kind, int64_t id) {
        KillServer();
        DamageIn(WorldFile(), kind, id);
        StartServer();
        Connect();
    }
    void Connect() {
        OvrenNetworkManager::Instance()->StartConnectWebSocket();
        ASSERT_TRUE(Wait([&] { return IsInGame(); }));
    }
};

TEST_F(FaultyRealmTest, DamagedRecordsAreTakenFromTheNewestSoundCopy) {
    constexpr int kOldPlot = 20, kNewPlot = 22, kMine = 101, kMovedMine = 102, kNextMine = 103, kBarracks = 1209,
                  kRecruits = 5;
    With([&](Player& player) {
        server::City city(player);
        city.Open({kOldPlot, kNewPlot, kMine, kMovedMine, kNextMine});
        city.SetLevelId(kOldPlot, kBarracks);
        for (const int block : {kMine, kMovedMine}) city.SetLevelId(block, 2101);
        player.Get<Msg::VipInfo>().vipLv = ServerConfigManager::Instance()->GetActivationSecondQueueLv();
        player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(city.RowOn(kMine)->GetType());
        player.Get<Msg::ResourceInfo>().resources.assign(5, 1'000'000);
    });
    With([](Player& player) { player.world.CheckFile(); });
    const std::string copy = WorldFile() + ".copy", olderCopy = WorldFile() + ".older-copy";
    ASSERT_TRUE(Wait([&] { return Files::Exists(copy); }, 100'000));
    Files::Copy(copy, olderCopy);
    DamageIn(copy, server::KindOf<Msg::ResourceInfo>().name, uid);

    // Since then the city and the barracks have moved, and there is work at the new places.
    With([](Player& player) { server::MoveCity(player, server::Atlas(player.world).FreeNear({300, 300}, 2)); });
    const MapTile home = Home(uid);
    Do(uid, RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{kOldPlot, kNewPlot});
    Do(uid, RouteName::TrainTroops, Msg::TrainTroops{.blockId = kNewPlot, .troopId = kLancers, .count = kRecruits});
    Do(uid, RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine});
    Do(uid, RouteName::SwapBlockBuilding, Msg::SwapBlockBuilding{kMovedMine, kNextMine});
    Do(uid, RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kNextMine});
    const int soldiers = AtHome(uid);
    EXPECT_LT(Metal(uid), 1'000'000);

    KillServer();
    for (const std::string& kind : {server::KindOf<Msg::PlayerInfo>().name, server::KindOf<Msg::BuildingList>().name,
                                    server::KindOf<Msg::ResourceInfo>().name})
        DamageIn(WorldFile(), kind, uid);
    StartServer();
    Clock::Advance(600);
    server->Poll();  // the mine is due, but can't be finished yet
    Connect();
    Pass(5);
    EXPECT_EQ(Metal(uid), 1'000'000);
    EXPECT_EQ(Home(uid), home);
    EXPECT_EQ(AtHome(uid), soldiers + kRecruits) << "nobody could collect them on an empty plot";
    With([](Player& player) {
        server::City city(player);
        EXPECT_EQ(city.RowOn(kMine)->GetLevel(), 2);
        EXPECT_TRUE(city.RowOn(kMovedMine));
        EXPECT_FALSE(city.RowOn(kNextMine)) << "the mine must not stand twice";
    });
    EXPECT_EQ(Database(WorldFile()).Select("SELECT * FROM Records WHERE content = ?", {"\xFF"}).size(), 3u)
        << "the damaged records are kept";
}

TEST_F(FaultyRealmTest, SoldiersComeHomeFromATargetThatCannotBeRead) {
    LookInPeace();
    Ally(10);
    With([](Player& player) {
        server::City(player).SetLevelId(kRallyPlot, kRallyBuilding);
        server::DropShield(player);
    });
    for (const bool isRally : {false, true}) {
        const int64_t enemy = Stranger(10);
        const int before = AtHome(uid);
        auto order = MapSetup::Order(MarchType::Battle, Home(enemy), 500);
        order.rallyTime = isRally;
        ASSERT_EQ(Send(order), "");
        KillServer();
        DamageForGood(server::KindOf<Msg::SoldierList>().name, enemy);
        StartServer();
        Connect();
        FinishMarch();
        EXPECT_EQ(AtHome(uid), before) << isRally;
    }
}

TEST_F(FaultyRealmTest, AShieldHoldsAlthoughTheListOfEffectsIsDamaged) {
    LookInPeace();
    const int64_t enemy = Stranger(10);
    With(enemy, [](Player& player) { server::StartBuff(player, BuffId::Shield, 3600); });
    Damage(server::KindOf<Msg::EffectList>().name, enemy);
    EXPECT_EQ(Send(MarchType::Battle, Home(enemy), 500), "ErrorCode_TargetProtected");
}

TEST_F(FaultyRealmTest, SoldiersComeHomeInTimeThoughTheListsOfMarchesAreDamaged) {
    LookInPeace();
    const int before = AtHome(uid);
    ASSERT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), "");
    FinishLeg();
    KillServer();
    for (const int64_t list : {int64_t{0}, uid}) DamageIn(WorldFile(), "MarchList", list);
    StartServer();
    Leap(600);  // nobody is online, so nothing has read the lists before
    EXPECT_EQ(AtHome(uid), before);
}

TEST_F(FaultyRealmTest, SoldiersAndHeroesOfALostMarchComeHome) {
    constexpr int kHero = 20001;
    LookInPeace();
    With([](Player& player) { server::Heroes(player).JoinOrAddShards(kHero); });
    const int64_t ally = Ally(100);
    const int before = AtHome(uid);
    const std::tuple<const char*, MarchType, const char*> losses[] = {
        {"a damaged attack", MarchType::Battle,
         "UPDATE Records SET content = 'x' WHERE kind LIKE 'March%' AND kind <> 'MarchList'"},
        {"a missing guard", MarchType::YuanSolider,
         "DELETE FROM Records WHERE kind LIKE 'March%' AND kind <> 'MarchList'"},
        {"an attack and the lists of marches", MarchType::Battle, "DELETE FROM Records WHERE kind LIKE 'March%'"}};
    for (const auto& [loss, type, change] : losses) {
        SCOPED_TRACE(loss);
        const bool isAttack = type == MarchType::Battle;
        auto order = MapSetup::Order(type, isAttack ? Put(Wilds::Monster, 1) : Home(ally), 50);
        order.soldiers->heroId = {kHero};
        ASSERT_EQ(Send(order), "");
        if (!isAttack) FinishLeg();
        KillServer();
        Database(WorldFile()).Run(change);
        StartServer();
        Connect();
        EXPECT_EQ(AtHome(uid), before);
        EXPECT_TRUE(Marches().empty());
        EXPECT_EQ(With([](Player& player) { return server::Heroes(player).Get(kHero).status; }), 0);
        Leap(2 * 24 * 3600);
        EXPECT_EQ(AtHome(uid), before);
    }
}

TEST_F(FaultyRealmTest, AMarchThatOnlyThisVersionCannotReadGoesOnWithTheNext) {
    LookInPeace();
    const int before = AtHome(uid);
    ASSERT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), "");
    const int64_t march = std::stoll(Marches().at(0)->id);
    KillServer();
    const std::string sound = Files::ReadText(WorldFile());
    const auto content = Database(WorldFile())
                             .Select("SELECT content FROM Records WHERE kind = 'March' AND id = ?", {march})
                             .at(0)["content"];
    DamageForGood("March", march);
    StartServer();
    Leap(600);
    Connect();
    KillServer();
    Database(WorldFile()).Run("UPDATE Records SET content = ? WHERE kind = 'March' AND id = ?", {content, march});
    StartServer();
    Connect();
    Leap(2 * 24 * 3600);
    EXPECT_EQ(AtHome(uid), before);
}

TEST_F(FaultyRealmTest, ARallyWhoseLeadersMarchIsLostSendsItsMembersHome) {
    LookInPeace();
    const int64_t leader = Ally(100);
    for (const int64_t player : {leader, uid})
        With(player, [](Player& player) { server::City(player).SetLevelId(kRallyPlot, kRallyBuilding); });
    const int before = AtHome(uid);
    auto call = MapSetup::Order(MarchType::Battle, Home(Stranger(10)), 50);
    call.rallyTime = 1;
    auto answer = MapSetup::Order(MarchType::Union, Home(leader), 50);
    answer.rallyId = With(leader, [&](Player& player) { return server::Dispatch(player, call).Name(); });
    ASSERT_EQ(Send(answer), "");
    FinishLeg();
    KillServer();
    Database(WorldFile())
        .Run("DELETE FROM Records WHERE kind LIKE 'March%' AND id = ?", {int64_t{std::stoll(answer.rallyId)}});
    StartServer();
    Connect();
    EXPECT_LT(AtHome(uid), before);
    for (int leg = 0; leg < 4; ++leg) Leap(600);
    EXPECT_EQ(AtHome(uid), before);
}

TEST_F(FaultyRealmTest, AGuardWhoseRecordIsMissingHarmsNobody) {
    LookInPeace();
    SendAs(Ally(50), MarchType::YuanSolider, Home(uid), 50);
    Leap(600);
    KillServer();
    Database(WorldFile()).Run("DELETE FROM Records WHERE kind = 'March'");
    StartServer();
    Connect();
    With([](Player& player) { server::DropShield(player); });
    const int64_t enemy = Stranger(500);
    SendAs(enemy, MarchType::Battle, Home(uid), 400);
    EXPECT_TRUE(NodeAt(Home(uid)));
    for (int leg = 0; leg < 4; ++leg) Leap(600);
    EXPECT_LT(AtHome(uid), 1000) << "the fight has taken place";
    EXPECT_GT(AtHome(enemy), 100) << "and the attackers are home again";
}

TEST_F(FaultyRealmTest, ACityThatTheMapLacksIsPutBackAndSoldiersComeHome) {
    LookInPeace();
    const int before = AtHome(uid);
    ASSERT_EQ(Send(MarchType::Collect, Put(Wilds::Metal, 1), 100), "");
    FinishLeg();
    KillServer();
    Database(WorldFile()).Run("DELETE FROM Records WHERE kind = 'MapSector'");
    StartServer();
    Connect();
    const auto city = NodeAt(Home(uid));
    ASSERT_TRUE(city);
    EXPECT_EQ(city->userId, uid);
    FinishMarch();
    EXPECT_EQ(AtHome(uid), before);
}

TEST_F(FaultyRealmTest, ACityStandsOnlyOnceOnAMapThatWasRestored) {
    KillServer();
    const std::string copy = WorldFile() + ".copy";
    Files::Copy(WorldFile(), copy);
    StartServer();
    Connect();
    const MapTile old = Home(uid);
    With([](Player& player) { server::MoveCity(player, server::Atlas(player.world).FreeNear({600, 600}, 2)); });
    const MapTile home = Home(uid);
    KillServer();
    {
        Database file(WorldFile());
        file.Run("ATTACH ? AS copy", {copy});
        file.Run("REPLACE INTO Records SELECT * FROM copy.Records WHERE kind = 'MapSector'");
    }
    StartServer();
    Connect();
    EXPECT_EQ(Home(uid), home);
    EXPECT_TRUE(NodeAt(home));
    EXPECT_FALSE(NodeAt(old));
}

TEST_F(FaultyRealmTest, ADamagedListOfMarchesIsMadeAnew) {
    LookInPeace();
    const int before = AtHome(uid);
    ASSERT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), "");
    for (const int64_t list : {int64_t{0}, uid}) {
        Damage("MarchList", list);
        EXPECT_EQ(With([](Player& player) { return server::March::All(player.world).size(); }), 1u);
        EXPECT_EQ(Marches().size(), 1u);
    }
    FinishMarch();
    EXPECT_GT(AtHome(uid), before - 500);
    EXPECT_TRUE(Marches().empty());
}

TEST_F(FaultyRealmTest, ADamagedMemberCostsTheAlliesNothing) {
    LookInPeace();
    const int64_t ally = Ally(10);
    const int64_t alliance = With(ally, [](Player& player) {
        player.Get<Msg::AllianceGiftListResult>().level = 1;
        return server::AllianceIdOf(player.world, player.uid);
    });
    const auto countMembers = [&] {
        return Ask<Msg::AllianceMemberListResult>(RouteName::AllianceMemberList,
                                                  Msg::AllianceMemberList{.allianceId = alliance})
            .players.size();
    };
    const size_t members = countMembers();
    for (const std::string& kind :
         {server::KindOf<Msg::PlayerInfo>().name, server::KindOf<Msg::AllianceGiftListResult>().name}) {
        Damage(kind, ally);
        EXPECT_EQ(countMembers(), members) << kind;
        const size_t gifts = Of<Msg::AllianceGiftListResult>(uid).gifts.size();
        With([&](Player& player) { server::Alliance(player.world, alliance).Give(1, uid, false); });
        EXPECT_EQ(Of<Msg::AllianceGiftListResult>(uid).gifts.size(), gifts + 1) << kind;
    }
}

TEST_F(FaultyRealmTest, ADamagedMemberCanBePromotedAndRemoved) {
    LookInPeace();
    const int64_t ally = Ally(10);
    const int64_t alliance = With(ally, [](Player& player) {
        for (const server::RecordKind* kind : server::MirroredKinds()) player.world.Get(*kind, player.uid);
        return server::AllianceIdOf(player.world, player.uid);
    });
    const auto isDone = [&](std::string_view route, const auto& request) {
        return Ask<Msg::Result>(route, request).errorCode == 0;
    };
    int position = 1;
    for (const std::string& kind :
         {server::KindOf<Msg::MailList>().name, std::string("TaskWeek"), server::KindOf<Msg::AllianceInfo>().name,
          server::KindOf<Msg::PlayerBaseInfo>().name, server::KindOf<Msg::AllianceAidEventList>().name}) {
        Damage(kind, ally);
        position = 3 - position;
        EXPECT_TRUE(isDone(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{ally, position})) << kind;
        EXPECT_TRUE(isDone(RouteName::KickOutAlliance, Msg::KickOutAlliance{ally})) << kind;
        With([&](Player& player) { server::Alliance(player.world, alliance).Admit(ally); });
    }
}

TEST_F(FaultyRealmTest, PlayersWhoseRecordsAreAllDamagedDealWithEachOther) {
    LookInPeace();
    const int64_t ally = Ally(10), enemy = Stranger(10);
    const MapTile allyHome = Home(ally), enemyHome = Home(enemy);
    for (const int64_t player : {ally, enemy})
        With(player, [](Player& player) {
            for (const server::RecordKind* kind : server::MirroredKinds()) player.world.Get(*kind, player.uid);
        });
    KillServer();
    Files::Copy(WorldFile(), WorldFile() + ".copy");
    Database(WorldFile()).Run("UPDATE Records SET content = 'x' WHERE id IN (?, ?, ?)", {uid, ally, enemy});
    StartServer();
    Connect();
    EXPECT_EQ(Send(MarchType::Transport, allyHome, 0, {0, 100, 0, 0, 0}), "");
    FinishMarch();
    EXPECT_EQ(Send(MarchType::Battle, enemyHome, 500), "");
    FinishMarch();
    EXPECT_EQ(AtHome(enemy), 0) << "the fight has taken place";
    EXPECT_EQ(Ask<Msg::Result>(RouteName::KickOutAlliance, Msg::KickOutAlliance{ally}).errorCode, 0);
}

TEST_F(FaultyRealmTest, TheDepotKeepsTheShareOfADamagedMember) {
    constexpr int kStock = 1'000'000;
    const int64_t ally = Ally(10);
    const int64_t alliance = With([](Player& player) { return player.Get<server::Membership>().alliance; });
    KillServer();
    DamageForGood(server::KindOf<Msg::ResourceInfo>().name, ally);
    StartServer();
    Connect();
    With([&](Player& player) {
        player.Get<server::Membership>().position = server::Alliance::kLeader;
        player.world.Get<Msg::AllianceWarehouseInfo>(alliance).resource.Set(ResourcesType::Metal, kStock);
    });
    const int64_t before = Metal(uid);
    const Msg::SetOutResource order{.target = {0, 1, 2, 3, 4}, .resource = {ResourcesType::Metal}};
    ASSERT_EQ(Ask<Msg::Result>(RouteName::SetOutResource, order).errorCode, 0);
    const int64_t left = With([&](Player& player) {
        return player.world.Get<Msg::AllianceWarehouseInfo>(alliance).resource[ResourcesType::Metal];
    });
    EXPECT_GT(Metal(uid), before);
    EXPECT_EQ(Metal(uid) - before + left, kStock);
}

TEST_F(FaultyRealmTest, OpeningTheMapBesideADamagedCityBringsEverythingOut) {
    LookInPeace();
    const int64_t neighbour = Stranger(10);
    const MapTile home = Home(neighbour);
    const InThisTest<server::OnMapOpened> comesOut([](Player& player) { ++player.Get<Treasure>().coins; });
    Damage(server::KindOf<Msg::PlayerBaseInfo>().name, neighbour);
    for (int time = 0; time < 2; ++time) Look(home);
    EXPECT_EQ(Of<Treasure>(uid).coins, 1);
}

TEST_F(FaultyRealmTest, ActivitiesGoOnWhenOneOfTheirRecordsIsOlder) {
    const size_t activities = Of<Msg::ActivityCenterData>(uid).activity.size();
    ASSERT_GT(activities, 0u);
    KillServer();
    Database(WorldFile()).Run("DELETE FROM Records WHERE kind = 'Standings' AND id = ?", {uid});
    StartServer();
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    ASSERT_TRUE(Wait([&] { return IsInGame(); }));
    EXPECT_EQ(Of<Msg::ActivityCenterData>(uid).activity.size(), activities);
}

TEST_F(FaultyRealmTest, AFailingCheckLetsNoSecondJobReplaceAPaidOne) {
    constexpr int kLibraryPlot = 4, kLibraryOfLevel12 = 412, kFirst = 101;
    With([](Player& player) {
        player.Get<Msg::ResourceInfo>().resources.assign(5, 100'000'000);
        server::City(player).Open({kLibraryPlot});
        server::City(player).SetLevelId(kLibraryPlot, kLibraryOfLevel12);
    });
    const auto research = [&] {
        return Refusal(Ask<Msg::Result>(RouteName::Research, Msg::Research{.techId = kFirst}).errorCode);
    };
    ASSERT_EQ(research(), "");
    auto& checks = server::BlockWork::All();
    const auto sound = checks;
    for (auto& check : checks) check = [](Player&, int) -> bool { throw std::runtime_error("a faulty check"); };
    EXPECT_EQ(research(), "ErrorCode_Busy");
    checks = sound;
}

TEST_F(FaultyRealmTest, APartOfTheGameCanRefuseARequest) {
    LookInPeace();
    const InThisTest<server::OnSetOut> toll([](server::World& world, const server::March& march) {
        Player owner(world, march.owner);
        server::City(owner).PayMoney(100);
    });
    With([](Player& player) { player.Get<Msg::ResourceInfo>().money = 0; });
    EXPECT_EQ(Send(MarchType::Battle, Put(Wilds::Monster, 1), 500), "ErrorCode_NoMoney");
    EXPECT_TRUE(Marches().empty());
}

TEST_F(KeepingTest, WhatCannotBeReadIsNotTakenForNothing) {
    constexpr int kChest = 5;
    const auto add = [&] {
        int coins = 0;
        InWorld([&](server::World& world) { coins = ++world.Get<Treasure>(kChest).coins; });
        return coins;
    };
    EXPECT_EQ(add(), 1);
    KillServer();
    StartServer();
    Database other(WorldFile());
    other.Run("ALTER TABLE Records RENAME TO Hidden");
    EXPECT_THROW(add(), engine::DatabaseError);
    EXPECT_THROW(InWorld([](server::World& world) { world.Ids<Treasure>(); }), engine::DatabaseError);
    other.Run("ALTER TABLE Hidden RENAME TO Records");
    InWorld([&](server::World& world) { EXPECT_EQ(world.Ids<Treasure>(), std::vector<int64_t>{kChest}); });
    EXPECT_EQ(add(), 2);
    const auto refused = [](server::World& world) {
        world.Get<Treasure>(kChest + 1);
        world.Ids<Treasure>();
        throw std::runtime_error("refused");
    };
    EXPECT_THROW(InWorld(refused), std::runtime_error);
    InWorld([&](server::World& world) { EXPECT_EQ(world.Ids<Treasure>(), std::vector<int64_t>{kChest}); });
}

class ClockTest : public KeepingTest {
protected:
    static constexpr double kYear = 365 * 24 * 3600, kNight = 8 * 3600;

    int64_t Now() {
        int64_t now = 0;
        InWorld([&](server::World& world) { now = world.Now(); });
        return now;
    }
    int64_t Promise(int64_t number, int64_t seconds) {
        int64_t due = 0;
        server->Change(uid, [&](server::Player& player) {
            due = player.Now() + seconds;
            promised.Start(player, number, due);
        });
        return due;
    }
};

TEST_F(ClockTest, NothingEndsOrStaysBehindWhenTheMachinesClockIsSet) {
    constexpr int kHour = 3600;
    LogIn();
    Promise(99, 30 * 24 * kHour);
    for (const double ahead : {kYear, -kYear})
        for (const char* restart : {"never", "while it is wrong", "while it is wrong, with a damaged record",
                                    "after it has been put right"}) {
            SCOPED_TRACE(testing::Message() << "set by " << ahead << ", the server begins anew " << restart);
            happened.clear();
            const int64_t start = Now(), early = Promise(1, kHour / 2);
            engine::DeviceClock::Set(ahead);
            Pass(kHour, 10);
            const int64_t late = Promise(2, kHour);  // while it is wrong
            if (restart != std::string("never")) {
                KillServer();
                if (!std::string_view(restart).starts_with("while")) engine::DeviceClock::Set(0);
                if (std::string_view(restart).ends_with("record")) DamageIn(WorldFile(), "Calendar", 0);
                engine::DeviceClock::Follow(0);  // a new process begins with the machine's time
                StartServer();
                Pass(1);
            }
            engine::DeviceClock::Set(0);
            Pass(2 * kHour, 10);
            EXPECT_NEAR(static_cast<double>(Now() - start), 3 * kHour, 10);
            EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{1, early}, {2, late}}));
        }
}

TEST_F(ClockTest, TheTimeWhileTheServerIsOffCounts) {
    LogIn();
    const int64_t due = Promise(1, 3600), evening = Now();
    happened.clear();
    KillServer();
    Clock::Advance(kNight);
    StartServer();
    Pass(1);
    EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{1, due}}));
    EXPECT_GE(Now(), evening + kNight);

    // A machine that forgets the time at night, and hears of it after its start.
    const int64_t later = Promise(2, 3600), nextEvening = Now();
    happened.clear();
    KillServer();
    Clock::Advance(kNight);
    const double morning = Clock::UnixTime();
    engine::DeviceClock::Set(-kYear);
    StartServer();
    Pass(60);
    EXPECT_LE(Now(), nextEvening + 60) << "time does not go back, nor on by itself";
    EXPECT_TRUE(happened.empty());
    engine::DeviceClock::Set(morning + 60 - Clock::UnixTime());
    Pass(1);
    EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{2, later}}));
    EXPECT_GE(Now(), nextEvening + kNight);
}

// After the start, the server's clock continues from the time of the shutdown until the machine learns the real time.
TEST_F(ClockTest, TheNightCountsAlsoWhenTheMachineHearsOfItAfterItsStart) {
    LogIn();
    const int64_t due = Promise(1, 3600), evening = Now();
    happened.clear();
    KillServer();
    StartServer();
    Pass(20);
    EXPECT_TRUE(happened.empty());
    engine::DeviceClock::Set(kNight);
    Pass(1);
    EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{1, due}}));
    EXPECT_GE(Now(), evening + kNight);

    KillServer();  // and the machine has forgotten it
    engine::DeviceClock::Set(-kNight);
    StartServer();
    EXPECT_GE(Now(), evening + kNight);
}

TEST_F(KeepingTest, ADamagedPageCostsAnHourAtMost) {
    constexpr int kOld = 5, kNew = 6;
    LogIn();
    InWorld([](server::World& world) { world.Get<Treasure>(kOld).coins = 1; });
    ASSERT_TRUE(Copy());
    InWorld([](server::World& world) {
        world.Delete<Treasure>(kOld);
        world.Get<Treasure>(kNew).coins = 1;
    });
    KillServer();
    const std::string sound = Files::ReadText(WorldFile());
    const auto keys = [] {
        std::set<std::string> all;
        for (const auto& row : Database(WorldFile()).Select("SELECT kind || id AS key FROM Records"))
            all.insert(row["key"].ToText());
        return all;
    };
    const auto before = keys();
    const auto pages = PagesOf("Records");
    ASSERT_GT(pages.size(), 1u);
    const std::string zeros(kPageSize, '\0'), other = sound.substr(static_cast<size_t>(pages[0]), kPageSize);
    for (const int64_t page : pages)
        for (const std::string& damage : {zeros, other}) {
            if (page == pages[0] && damage == other) continue;
            Files::Write(WorldFile(), sound);
            Overwrite(page, damage);
            server::World world(WorldFile());
            auto after = keys();
            after.insert("Treasure6");  // the copy doesn't have it yet
            EXPECT_EQ(after, before) << page;
        }
}

TEST_F(KeepingTest, AWorldOfWhichNothingCanBeReadGoesOnFromItsNewestSoundCopy) {
    LogIn();
    EXPECT_EQ(Send(1), 0);
    ASSERT_TRUE(Copy());
    Files::Copy(WorldFile() + ".copy", WorldFile() + ".older-copy");
    const auto connect = [&] {
        OvrenNetworkManager::Instance()->StartConnectWebSocket();
        ASSERT_TRUE(Wait([&] { return IsInGame(); }));
    };
    connect();
    EXPECT_EQ(Send(3), 0);
    ASSERT_TRUE(Copy());
    connect();
    EXPECT_EQ(Send(5), 0);
    const std::string rubbish(100, '?');
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"its head", [&] { Overwrite(0, rubbish); }},
        {"all is gone", [&] { std::filesystem::resize_file(WorldFile(), 0); }},
        {"the file is missing", [&] { std::filesystem::remove(WorldFile()); }},
        {"a kill has come before the end of the rescue",
         [&] { std::filesystem::rename(WorldFile(), WorldFile() + ".rescued"); }},
        {"the newest copy as well", [&] {
             Overwrite(0, rubbish);
             Files::Write(WorldFile() + ".copy", rubbish);
         }}};
    for (const auto& [place, damage] : damages) {
        SCOPED_TRACE(place);
        EXPECT_TRUE(HasGuide(3));
        KillServer();
        damage();
        StartServer();
        EXPECT_TRUE(HasGuide(1));
        EXPECT_FALSE(HasGuide(5)) << "that was in no copy";
    }
    EXPECT_FALSE(HasGuide(3)) << "that was in the newest copy only";
}

TEST_F(KeepingTest, ACopyRepairsRecordsAndNoDamagedOneReplacesIt) {
    constexpr int kChest = 5;
    LogIn();
    InWorld([](server::World& world) { world.Get<Treasure>(kChest).coins = 1; });
    ASSERT_TRUE(Copy());
    DamageIn(WorldFile(), "Treasure", kChest);
    InWorld([](server::World& world) {
        EXPECT_THROW(world.Get<Treasure>(kChest), std::runtime_error);
        world.CheckFile();
    });
    KillServer();  // waits for the copy
    for (const char* copy : {"", ".copy"})
        EXPECT_EQ(
            Database(WorldFile() + copy).Select("SELECT content FROM Records WHERE kind = 'Treasure'").at(0)["content"],
            Value(R"({"coins":1})"));
    StartServer();
    Database(WorldFile()).Run("PRAGMA wal_checkpoint(TRUNCATE)");
    Overwrite(PagesOf("Records").back(), std::string(kPageSize, '\0'));
    InWorld([](server::World& world) { world.CheckFile(); });
    EXPECT_TRUE(Wait([&] { return server->IsDamaged(); }, /*patience=*/200'000));
    EXPECT_FALSE(Copy());
}

TEST_F(KeepingTest, NoRecordBeginsAnewIfThisVersionCannotReadItsKind) {
    constexpr int kOld = 5, kNew = 6;
    KillServer();
    DamageForGood("Treasure", kOld);
    DamageIn(WorldFile(), "Treasure", kNew);  // the copy doesn't have it yet
    StartServer();
    EXPECT_EQ(Database(WorldFile()).Select("SELECT id FROM Records WHERE kind = 'Treasure'").size(), 2u);
}

TEST_F(KeepingTest, NumbersStopWhereTheyEnd) {
    LogIn();
    static const server::ActionCounter deed(999'999);
    server->Change(uid, [](server::Player& player) {
        constexpr int kMax = INT32_MAX;
        for (int time = 0; time < 2; ++time) {
            server::Bag(player).Give(ItemId::Diamonds, kMax);
            server::Bag(player).Give(ItemId::Ticket, kMax);
            deed.Count(player, kMax);
        }
        EXPECT_EQ(player.Get<Msg::ResourceInfo>().money, kMax);
        EXPECT_EQ(server::Bag(player).Count(ItemId::Ticket), kMax);
        EXPECT_EQ(server::TaskKind::Reached(player, {999'999, {1}}), int64_t{kMax} * 2) << "a day's share still counts";
    });
}

TEST_F(KeepingTest, APlayerWhoWasAwayGetsTheMissedDaysAtTheNextVisit) {
    LogIn();
    int days = 0;
    const InThisTest<server::OnNewDay> count([&](server::Player&, int begun) { days += begun; });
    Pass(24 * 3600, 600);
    EXPECT_EQ(days, 1);
    OvrenNetworkManager::Instance()->CloseNetWork();
    ASSERT_TRUE(Wait([&] { return !IsInGame(); }));
    for (int day = 0; day < 3; ++day) {
        Clock::Advance(24 * 3600);
        server->Poll();
    }
    EXPECT_EQ(days, 1) << "midnight doesn't wait for an absent player";
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
    Pass(1);
    EXPECT_EQ(days, 4);
}

}  // namespace
