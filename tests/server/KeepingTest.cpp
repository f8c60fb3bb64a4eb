#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/DeviceClock.h"
#include "engine/data/Database.h"
#include "protocol/RouteName.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "server/events/Tasks.h"
#include "server/host/Handler.h"
#include "tests/support/OnlineTest.h"

// What the server has acknowledged or begun outlasts whatever happens to its machine.

namespace {

// What has happened, by the number of its timer, and the server's time then.
std::map<int64_t, int64_t> happened;
const server::Timer promised("TestPromised", [](server::Player& player, int64_t number) {
    server::Require(number != 13, "never");
    player.Get<Msg::PlayerInfo>().level = static_cast<int32_t>(number);
    happened[number] = player.Now();
});

struct Treasure {
    int coins = 0;
    BOUND_RECORD(Treasure)
};
BIND(Treasure, coins)

class KeepingTest : public OnlineTest {
protected:
    std::string WorldFile() const { return Files::PrivateFolder() + "/server/world.sqlite"; }
    void InWorld(const std::function<void(server::World&)>& step) { server->Change(step); }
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
    const auto test = [&](const char* trouble, const std::function<void()>& begin, const std::function<void()>& end) {
        SCOPED_TRACE(trouble);
        happened.clear();
        int64_t due = 0;
        server->Change(uid, [&](server::Player& player) {
            due = player.Now() + 10;
            for (const int number : {13, 14, 15}) promised.Start(player, number, due);
        });
        Pass(8);
        begin();
        Pass(10);
        const auto start = std::chrono::steady_clock::now();
        for (int time = 0; time < 50; ++time) EXPECT_GT(Send(100), 0) << "it must not be acknowledged";
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4)) << "and nobody waits for another";
        happened.clear();  // what could not be stored has not happened
        end();
        Pass(70);
        EXPECT_EQ(happened, (std::map<int64_t, int64_t>{{14, due}, {15, due}})) << "and what the rules refuse ends";
        EXPECT_FALSE(HasGuide(100));
        EXPECT_TRUE(IsInGame());
    };
    std::optional<Database> other;
    test(
        "another program holds the file",
        [&] {
            other.emplace(WorldFile());
            other->Run("BEGIN EXCLUSIVE");
        },
        [&] { other.reset(); });
    // No file can be written any more.
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, SIG_IGN);
    test(
        "the disk is full",
        [&] {
            const rlimit none{0, before.rlim_max};
            setrlimit(RLIMIT_FSIZE, &none);
        },
        [&] { setrlimit(RLIMIT_FSIZE, &before); });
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
}

TEST_F(KeepingTest, AClockThatIsSetEndsNothingUntilItLasts) {
    LogIn();
    happened.clear();
    int64_t start = 0;
    server->Change(uid, [&](server::Player& player) {
        start = player.Now();
        promised.Start(player, 1, start + 30 * 24 * 3600);
    });
    const auto now = [&] {
        int64_t time = 0;
        InWorld([&](server::World& world) { time = world.Now(); });
        return time - start;
    };
    constexpr double kYear = 365 * 24 * 3600;
    for (const double ahead : {kYear, -kYear}) {
        engine::DeviceClock::Set(ahead);
        Pass(300, 10);
        engine::DeviceClock::Set(0);
        Pass(300, 10);
    }
    EXPECT_EQ(now(), 1200);
    EXPECT_TRUE(happened.empty());
    engine::DeviceClock::Set(kYear);
    Pass(660, 10);
    EXPECT_GT(now(), kYear);
    EXPECT_TRUE(happened.contains(1));
}

TEST_F(KeepingTest, ADamagedWorldGoesOnFromItsLatestSoundCopy) {
    LogIn();
    const auto copy = [&](int guide) {
        EXPECT_EQ(Send(guide), 0);
        std::filesystem::remove(WorldFile() + ".copy");
        InWorld([](server::World& world) { world.Copy(); });
        EXPECT_EQ(Send(guide + 1), 0) << "it goes on meanwhile";
        EXPECT_TRUE(Wait([&] { return Files::Exists(WorldFile() + ".copy"); }, 100'000));
    };
    copy(1);
    Files::Copy(WorldFile() + ".copy", WorldFile() + ".older-copy");
    copy(3);
    const auto write = [&](const std::string& file, int64_t place, size_t size) {
        std::fstream bytes(file, std::ios::in | std::ios::out | std::ios::binary);
        bytes.seekp(place);
        bytes << std::string(size, '?');
    };
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"its head", [&] { write(WorldFile(), 0, 100); }},
        {"somewhere", [&] { write(WorldFile(), 3 * 4096, 20'000); }},
        {"its end is gone", [&] { std::filesystem::resize_file(WorldFile(), 5 * 4096); }},
        {"all is gone", [&] { std::filesystem::resize_file(WorldFile(), 0); }},
        {"a kill has come before the copy", [&] { std::filesystem::remove(WorldFile()); }},
        {"the newest copy as well", [&] {
             write(WorldFile(), 0, 100);
             write(WorldFile() + ".copy", 0, 100);
         }}};
    for (const auto& [place, damage] : damages) {
        SCOPED_TRACE(place);
        KillServer();
        damage();
        StartServer();
        EXPECT_TRUE(HasGuide(1));
    }
    EXPECT_FALSE(HasGuide(3)) << "that was in the newest copy only";
}

TEST_F(KeepingTest, NumbersStopWhereTheyEnd) {
    LogIn();
    static const server::Deed deed(999'999);
    server->Change(uid, [](server::Player& player) {
        constexpr int kMost = INT32_MAX;
        for (int time = 0; time < 2; ++time) {
            server::Bag(player).Give(ItemId::Diamonds, kMost);
            server::Bag(player).Give(ItemId::Ticket, kMost);
            deed.Count(player, kMost);
        }
        EXPECT_EQ(player.Get<Msg::ResourceInfo>().money, kMost);
        EXPECT_EQ(server::Bag(player).Count(ItemId::Ticket), kMost);
        EXPECT_EQ(server::TaskKind::Reached(player, {999'999, {1}}), int64_t{kMost} * 2)
            << "a day's share still counts";
    });
}

TEST_F(KeepingTest, WhoWasAwayGetsHisDaysWhenHeComes) {
    LogIn();
    int days = 0;
    static int* counted;
    counted = &days;
    static const server::OnNewDay count([](server::Player&, int begun) { *counted += begun; });
    Pass(24 * 3600, 600);
    EXPECT_EQ(days, 1);
    OvrenNetworkManager::Instance()->CloseNetWork();
    ASSERT_TRUE(Wait([&] { return !IsInGame(); }));
    for (int day = 0; day < 3; ++day) {
        Clock::Advance(24 * 3600);
        server->Poll();
    }
    EXPECT_EQ(days, 1) << "at midnight nobody waits for him";
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    EXPECT_TRUE(Wait([&] { return IsInGame(); }));
    Pass(1);
    EXPECT_EQ(days, 4);
    server::OnNewDay::All().pop_back();
}

}  // namespace
