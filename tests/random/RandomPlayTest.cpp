#include <gmock/gmock.h>
#include <malloc.h>

#include <chrono>

#include "engine/Dice.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/random/RandomPlayer.h"
#include "tests/support/Disagreements.h"
#include "tests/support/Pupil.h"

namespace {

constexpr int kUsualDeeds = 300, kDeedsInARound = 50, kRoundsBetweenReports = 20;

std::optional<uint32_t> Setting(const char* name) {
    const char* text = std::getenv(name);
    return text ? std::optional<uint32_t>(std::stoul(text)) : std::nullopt;
}

// The memory is that of client and server together.
void Report(uint32_t seed, int deeds) {
    const auto heap = mallinfo2();
    fmt::print("seed {}: {} deeds, {:.0f} days, {} MB\n", seed, deeds,
               (Clock::UnixTime() - Playthrough::kFirstMorning) / server::kDay, (heap.uordblks + heap.hblkhd) >> 20);
    std::fflush(stdout);
}

// Odd seeds play a rich player with a full city, even ones a beginner, and every fourth one from the opening on.
void PlayWith(uint32_t seed) {
    Playthrough game;
    Dice::Seed(seed);
    game.AllowError("error code ===");      // many of the random player's orders are refused
    game.AllowError("data already die!!");  // something new may come onto a tile while a defeat is still shown there
    game.AllowError("data error==");        // a ranking is refused, or the server is lost while it is fetched
    if (seed % 2 == 1) {
        game.GiveFullCity();
        game.GiveRiches();
    }
    RandomPlayer player(game, seed);
    std::vector<std::string> faults;
    Guarded("the random player", [&] {
        if (seed % 4 == 0) {
            game.LaunchAsNewPlayer();
            Pupil(game).FollowUntil(&Pupil::IsLed, "the opening");
        } else {
            game.Start();
        }
        const int rounds = Setting("RANDOM_DEEDS").value_or(kUsualDeeds) / kDeedsInARound;
        for (int round = 0; round < rounds && faults.empty() && game.Complaints().empty(); ++round) {
            for (int deed = 0; deed < kDeedsInARound && game.Complaints().empty(); ++deed) player.Act();
            if (!game.Complaints().empty()) return;
            player.FindWayBack();
            faults = FindDisagreements(game);
            if ((round + 1) % kRoundsBetweenReports == 0) Report(seed, (round + 1) * kDeedsInARound);
        }
    });
    std::ranges::copy(game.Complaints(), std::back_inserter(faults));
    if (faults.empty()) return;
    ADD_FAILURE() << fmt::format("{}\nRANDOM_SEED={} plays it again. At last he\n{}The end of the log:\n{}",
                                 fmt::join(faults, "\n"), seed, player.LastDeeds(), game.LastLog());
}

TEST(RandomPlayTest, Briefly) {
    if (const auto seed = Setting("RANDOM_SEED")) return PlayWith(*seed);
    for (const uint32_t seed : {1, 2, 3}) PlayWith(seed);
}

TEST(RandomPlayTest, TheRandomPlayerGetsThroughTheTutorial) {
    constexpr int kMaxDeeds = 4000;
    Playthrough game;
    game.AllowError("error code ===");
    game.AllowError("data already die!!");
    RandomPlayer player(game, Setting("RANDOM_SEED").value_or(1));
    game.LaunchAsNewPlayer();
    Pupil(game).FollowUntil(&Pupil::IsLed, "the opening");
    for (int deed = 0; deed < kMaxDeeds && Model<PlayerInfoModel>()->GetFTE(); ++deed) player.Act();
    ASSERT_FALSE(Model<PlayerInfoModel>()->GetFTE()) << "the player stays at step " << Pupil::Step() << "\n"
                                                     << player.LastDeeds();
    game.Wait(3);
    player.FindWayBack();
    EXPECT_EQ(game.Complaints(), std::vector<std::string>());
    EXPECT_EQ(FindDisagreements(game), std::vector<std::string>());
}

TEST(RandomPlayTest, ForLong) {
    const auto minutes = Setting("RANDOM_MINUTES");
    if (!minutes) GTEST_SKIP() << "./test --random MINUTES";
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(*minutes);
    for (uint32_t seed = std::random_device()() % 1'000'000; std::chrono::steady_clock::now() < end; ++seed)
        PlayWith(seed);
}

}  // namespace
