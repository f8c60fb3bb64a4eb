/*
 * Measures the client and a test server together: how long requests for lists take, and how the
 * client copes with many pushes or a very large one. Player logs in through the fixture of the
 * online tests and offers the steps to be timed. Mailbox counts the mails that arrive, which is
 * how Receive knows when it is done. Logging in and filling the server happen before the timed
 * loops.
 */
#include <benchmark/benchmark.h>

#include "protocol/RouteName.h"
#include "server/alliance/Alliance.h"
#include "tests/support/OnlineTest.h"

namespace {

class Mailbox : public BaseModel {
public:
    void InitAddServerMsgHandler() override { RegisterWebSocketHandler(&Mailbox::OnMail); }
    int count = 0;

private:
    void OnMail(const Msg::Mail&) { ++count; }
};

class Player : public OnlineTest {
public:
    Player() { LogIn<Mailbox>(); }
    // The fixture is a test class, and an empty body is enough to create it here without a test
    // runner.
    void TestBody() override {}

    // The server first catches up with all that has happened since the date of the tests.
    void UseRealClock() {
        Clock::Reset();
        RequestTime();
    }

    // Pushes them at once and returns the longest frame, in milliseconds, until all have come.
    double Receive(int count, size_t size) {
        // The counter isn't reset between calls, so the goal builds on what has come already: a
        // second round of 10,000 waits for 20,000.
        const int all = Model<Mailbox>()->count + count;
        const Msg::Mail mail{.Id = "1", .SendName = std::string(size, 'x')};
        // The mails are pushed within one change of the world, so they are queued up before the
        // client runs its next frame.
        server->Change([&](server::World& world) {
            for (int i = 0; i < count; ++i) world.Push(uid, mail);
        });
        double longest = 0;
        while (Model<Mailbox>()->count < all) {
            // The server's work stays outside the measured stretch, since the frame's length
            // should show only what the client does. The benchmark's own time includes both.
            server->Poll();
            const double start = Clock::RealTime();
            engine.Frame();
            longest = std::max(longest, Clock::RealTime() - start);
        }
        return longest * 1000;
    }
    void FoundAlliances(size_t count) {
        server->Change([&](server::World& world) {
            // Adds just the alliances that are lacking. Numbering goes on from those already
            // there, and nothing happens if there are enough.
            for (size_t known = server::Alliance::All(world).size(); known < count; ++known)
                server::Alliance::Found(world, {.name = fmt::format("Circle{}", known)}, world.NewId());
        });
    }
    void RequestAlliances() { Ask<Msg::SearchAllianceResult>(RouteName::SearchAlliance, Msg::SearchAlliance{}); }
    void RequestRanking() {
        Ask<Msg::RankS2C>(RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = 1, .startRank = 1, .endRank = 48});
    }
    void RequestPlayers() {
        Ask<Msg::SearchPlayerResult>(RouteName::SearchPlayer, Msg::SearchPlayer{.haveAlliance = true});
    }
    void RequestTime() { Ask<Msg::ServerTimeInfo>(RouteName::GetServerTime, Msg::ServerTimeInfo{}); }
};

// Reports two things: the library's time is for a whole delivery, while the counter holds the
// longest single frame of all deliveries in the run.
void Report(benchmark::State& state, int count, size_t size) {
    Player player;
    player.UseRealClock();
    double longest = 0;
    for (auto _ : state) longest = std::max(longest, player.Receive(count, size));
    state.counters["longest frame (ms)"] = longest;
}

// Measures the time from the request for the list of alliances to its response, with many alliances on the server.
void Connection_ListOfAlliances(benchmark::State& state) {
    Player player;
    // 48 alliances, as many as the ranks that RequestRanking asks for.
    player.FoundAlliances(48);
    for (auto _ : state) player.RequestAlliances();
}
BENCHMARK(Connection_ListOfAlliances)->Unit(benchmark::kMillisecond);

// Other lists of about that length, to compare it with.
void Connection_ListOfRanks(benchmark::State& state) {
    Player player;
    player.FoundAlliances(48);
    for (auto _ : state) player.RequestRanking();
}
BENCHMARK(Connection_ListOfRanks)->Unit(benchmark::kMillisecond);

void Connection_ListOfPlayers(benchmark::State& state) {
    Player player;
    player.FoundAlliances(48);
    for (auto _ : state) player.RequestPlayers();
}
BENCHMARK(Connection_ListOfPlayers)->Unit(benchmark::kMillisecond);

void Connection_TenThousandPushes(benchmark::State& state) { Report(state, 10'000, 100); }
BENCHMARK(Connection_TenThousandPushes)->Unit(benchmark::kMillisecond);

// A single mail whose sender's name alone has 1,048,576 characters.
void Connection_APushOfAMegabyte(benchmark::State& state) { Report(state, 1, 1 << 20); }
BENCHMARK(Connection_APushOfAMegabyte)->Unit(benchmark::kMillisecond);

}  // namespace
