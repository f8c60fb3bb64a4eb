// Plays many small clients against the server's program, all in processes of their own, and prints how long their
// answers take.
//
//   build/server_load                     the table for 100, 300 and 500 players, each measured three times
//   build/server_load --players 500 --seconds 60 --rounds 1
//   build/server_load --kills 100         kills the server again and again, and looks for what it had acknowledged
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "gds/LeagueTech.h"
#include "protocol/RouteName.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/host/GameServer.h"
#include "tests/support/SmallClient.h"

namespace {

constexpr int kPlayersOfProcess = 50, kMembersOfAlliance = 25;
constexpr double kPause = 3;          // seconds between two deeds of a player
constexpr int kHall = 10, kShip = 1;  // plots
constexpr const char* kToken = "of a small client";

std::string AccountOf(int player) { return fmt::format("small{}", player); }

// A child process, and the reading end of the pipe for its output.
struct Child {
    pid_t id;
    int words;
};

template <class Work>
Child Fork(const Work& work) {
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("there is no pipe left");
    const pid_t id = fork();
    if (id != 0) return close(ends[1]), Child{id, ends[0]};
    close(ends[0]);
    const bool isDone = Guarded("a process of the measurement", [&] { work(ends[1]); });
    _exit(isDone ? 0 : 1);
}

void WaitFor(const Child& child) {
    int status = 0;
    waitpid(child.id, &status, 0);
    close(child.words);
    if (status != 0) throw std::runtime_error("a process of the measurement has failed");
}

// ---- The server's program

class ServerProgram {
public:
    ServerProgram(const std::string& program, const std::string& folder) : log_(folder + "/log"), id_(fork()) {
        if (id_ != 0) return;
        const int log = open(log_.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
        dup2(log, STDERR_FILENO);
        execl(program.c_str(), program.c_str(), "--world", folder.c_str(), "--port", std::to_string(kPort).c_str(),
              nullptr);
        _exit(1);
    }
    ~ServerProgram() { Kill(SIGTERM); }
    void Kill(int signal) {
        if (id_ > 0) kill(id_, signal), waitpid(std::exchange(id_, 0), nullptr, 0);
    }
    double SecondsAtWork() const {
        std::ifstream file(fmt::format("/proc/{}/stat", id_));
        std::string word;
        double ticks = 0;
        for (int place = 1; place <= 15 && file >> word; ++place)
            if (place >= 14) ticks += std::stod(word);
        return ticks / static_cast<double>(sysconf(_SC_CLK_TCK));
    }
    // Returns the processor time of the server's longest turn, in milliseconds, since the log had the size `since`.
    // The server only logs long turns.
    int LongestTurn(size_t since) const {
        const std::string log = Log().substr(since);
        int longest = 0;
        constexpr std::string_view kTurn = "a turn has taken ";
        for (size_t place = log.find(kTurn); place != log.npos; place = log.find(kTurn, place + 1))
            longest = std::max(longest, std::atoi(log.c_str() + place + kTurn.size()));
        return longest;
    }
    std::string Log() const {
        std::ifstream file(log_);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    static constexpr int kPort = 7391;

private:
    std::string log_;
    pid_t id_;
};

// Logs the player in. On a busy machine the server takes long to start and to log all players in, so failures are
// repeated.
std::unique_ptr<SmallClient> Connect(int player) {
    constexpr double kPatience = 120;  // seconds
    for (const double end = Clock::RealTime() + kPatience;;) try {
            return std::make_unique<SmallClient>(ServerProgram::kPort, AccountOf(player), kToken);
        } catch (const std::exception&) {
            if (Clock::RealTime() > end) throw;
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        }
}

// ---- A world in which all belong to alliances and have something to spend

void Settle(const std::string& folder, int players) {
    Engine engine;
    server::GameServer server({.folder = folder});
    for (int first = 0; first < players; first += kMembersOfAlliance)
        server.Change([&](server::World& world) {
            std::optional<server::Alliance> alliance;
            for (int number = first; number < std::min(players, first + kMembersOfAlliance); ++number) {
                server::Player player(world, server.GetAccounts().LogIn(AccountOf(number), kToken).uid);
                server::City city(player);
                city.Resources().resources.assign(5, 100'000'000);
                player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(kHall);
                city.Open({kHall});
                city.SetLevelId(kShip, kShip * 100 + 10);
                city.SetLevelId(kHall, 1001);
                if (alliance)
                    alliance->Admit(player.uid);
                else
                    alliance.emplace(server::Alliance::Found(
                        world, {.name = fmt::format("Circle{}", first), .tag = "CIR", .flag = "103_3_5_104"},
                        player.uid));
            }
        });
}

// ---- What a player does

std::string Game(std::string_view route) { return "Area." + std::string(route); }

void Act(SmallClient& client, int player, int turn) {
    static const int tech = [] {
        for (const auto& [id, row] : LeagueTechManager::Instance()->GetAllDataDict())
            if (row->GetServerZoneID() == server::kMapSize) return id;
        throw std::runtime_error("there is no technology");
    }();
    const auto ask = [&](std::string_view route, Msg::MessageView request) { client.Ask(Game(route), request); };
    switch ((player + turn) % 12) {
        case 0: return ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kHall});
        case 1: return ask(RouteName::AddAllianceHelp, Msg::AddAllianceHelp{.blockId = kHall, .type = 2});
        case 2: return ask(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{});
        case 3: return ask(RouteName::DonateAllianceTech, Msg::DonateAllianceTech{.useType = 1, .techId = tech});
        case 4: return ask(RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{.blockId = kHall});
        case 5:
            return ask(RouteName::SendChat, Msg::SendChat{.Channel = 1,
                                                          .Content = MakeRef<Msg::ChatContent>(Msg::ChatContent{
                                                              .MsgType = 1, .Chars = fmt::format("Turn {}", turn)})});
        case 6: return ask(RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = 1, .startRank = 1, .endRank = 48});
        case 7:
            return ask(
                RouteName::WorldGet,
                Msg::C2SWorldGet{.point = MakeRef<Msg::WPoint>(Msg::WPoint{1, 60 + player % 60, 400}), .viewLv = 1});
        case 8: return ask(RouteName::LoadAllianceSupplyList, Msg::LoadAllianceSupplyList{});
        case 9: return ask(RouteName::GetMailList, Msg::GetMailList{.MailType = -1});
        case 10: return ask(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {turn % 900}});
        default: return ask(RouteName::GetAllianceTech, Msg::GetAllianceTech{});
    }
}

// Writes the milliseconds of each answer, after a first pause in which all come in.
void Play(int firstPlayer, int players, int go, int seconds, int results) {
    Engine engine;
    Assets::Current();  // made now, for all threads look there for the key
    std::mutex writing;
    std::vector<std::thread> all;
    for (int player = firstPlayer; player < firstPlayer + players; ++player)
        all.emplace_back([&, player] {
            const bool isDone = Guarded("a small client", [&] {
                const auto client = Connect(player);
                if (write(results, "", 1) != 1) return;  // reports that the player is logged in
                char sign;
                for (int wait = 1; pread(go, &sign, 1, 0) != 1; ++wait) {
                    std::this_thread::sleep_for(std::chrono::milliseconds(50));
                    if (wait % 100 == 0) client->Ask(Game(RouteName::GetServerTime), Msg::ServerTimeInfo{});
                }
                const double end = Clock::RealTime() + seconds;
                std::this_thread::sleep_for(std::chrono::duration<double>(kPause * (player * 7 % 50) / 50));
                std::vector<float> times;
                for (int turn = 0; Clock::RealTime() < end; ++turn) {
                    const double start = Clock::RealTime();
                    Act(*client, player, turn);
                    const double time = Clock::RealTime() - start;
                    times.push_back(static_cast<float>(time * 1000));
                    std::this_thread::sleep_for(std::chrono::duration<double>(std::max(0.0, kPause - time)));
                }
                const std::scoped_lock lock(writing);
                if (write(results, times.data(), times.size() * sizeof(float)) < 0)
                    throw std::runtime_error("nobody reads the times");
            });
            if (!isDone) _exit(1);  // a measurement with fewer players would say nothing
        });
    for (std::thread& one : all) one.join();
}

struct Figures {
    double answers = 0, median = 0, of95 = 0, of99 = 0, longest = 0, work = 0;
    int turn = 0;
};

Figures Measure(const std::string& program, int players, int seconds) {
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("server-load-{}", getpid());
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    WaitFor(Fork([&](int) { Settle(folder, players); }));
    ServerProgram server(program, folder);
    // So many at once would keep a server that begins from doing so.
    WaitFor(Fork([](int) {
        Engine engine;
        Connect(0);
    }));
    const int go = open((folder + "/go").c_str(), O_RDWR | O_CREAT, 0600);
    std::vector<Child> children;
    for (int first = 0; first < players; first += kPlayersOfProcess)
        children.push_back(Fork(
            [&](int results) { Play(first, std::min(kPlayersOfProcess, players - first), go, seconds, results); }));
    char sign;
    for (size_t i = 0; i < children.size(); ++i)
        for (int in = 0; in < std::min<int>(kPlayersOfProcess, players - static_cast<int>(i) * kPlayersOfProcess); ++in)
            if (read(children[i].words, &sign, 1) != 1) throw std::runtime_error("not all players get in");
    const double before = server.SecondsAtWork();
    const size_t log = server.Log().size();
    if (write(go, "!", 1) != 1) throw std::runtime_error("the players cannot begin");
    std::vector<float> times;
    for (const Child& child : children) {
        std::string bytes;
        char piece[65536];
        for (ssize_t size; (size = read(child.words, piece, sizeof piece)) > 0;) bytes.append(piece, size);
        const size_t known = times.size();
        times.resize(known + bytes.size() / sizeof(float));
        std::memcpy(times.data() + known, bytes.data(), bytes.size() / sizeof(float) * sizeof(float));
        WaitFor(child);
    }
    if (times.empty()) throw std::runtime_error("there was no answer");
    const double work = server.SecondsAtWork() - before;
    std::ranges::sort(times);
    const auto share = [&](double part) { return times[static_cast<size_t>(part * (times.size() - 1))]; };
    const Figures figures{.answers = static_cast<double>(times.size()) / seconds,
                          .median = share(0.5),
                          .of95 = share(0.95),
                          .of99 = share(0.99),
                          .longest = times.back(),
                          .work = work * 1000 / static_cast<double>(times.size()),
                          .turn = server.LongestTurn(log)};
    close(go);
    server.Kill(SIGTERM);
    std::filesystem::remove_all(folder);
    return figures;
}

// The round in the middle, by what 95 of 100 players wait at most.
void PrintTable(const std::string& program, const std::vector<int>& counts, int seconds, int rounds) {
    std::printf("%8s %10s %8s %8s %8s %8s %14s %10s\n", "players", "answers/s", "median", "95 %", "99 %", "longest",
                "work/answer", "turn");
    for (const int players : counts) {
        std::vector<Figures> all;
        for (int round = 0; round < rounds; ++round) all.push_back(Measure(program, players, seconds));
        std::ranges::sort(all, {}, &Figures::of95);
        const Figures& middle = all[all.size() / 2];
        std::printf("%8d %10.1f %5.1f ms %5.1f ms %5.1f ms %5.0f ms %11.2f ms %7d ms\n", players, middle.answers,
                    middle.median, middle.of95, middle.of99, middle.longest, middle.work, middle.turn);
        std::fflush(stdout);
    }
}

// ---- Kills

int KillAgainAndAgain(const std::string& program, int kills) {
    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("server-kills-{}", getpid());
    std::filesystem::create_directories(folder);
    Engine engine;
    std::mt19937 dice(1);
    int lost = 0, acknowledged = 0;
    for (int round = 0; round <= kills; ++round) {
        ServerProgram server(program, folder);
        const auto client = Connect(0);
        const auto held = client->Got<Msg::FMCPushSwitch>();
        if ((held->pushId.empty() ? 0 : held->pushId.front()) < acknowledged) ++lost;
        if (round == kills) break;
        // Makes a copy at once, so that some kills hit it.
        Database(folder + "/world.sqlite").Run("UPDATE Timers SET time = 0 WHERE name = 'CopyOfTheWorld'");
        std::thread killer([&, wait = dice() % 300] {
            std::this_thread::sleep_for(std::chrono::milliseconds(wait));
            server.Kill(SIGKILL);
        });
        try {
            for (int number = acknowledged + 1;; ++number) {
                const auto answer = client->Ask(Game(RouteName::SetPushSwitch), Msg::SetPushSwitch{.pushId = {number}});
                if (Msg::ParseFrom<Msg::Result>(answer)->errorCode == 0) acknowledged = number;
            }
        } catch (const std::exception&) {  // the server is gone
        }
        killer.join();
    }
    std::printf("%d kills, %d changes acknowledged, %d times something was lost\n", kills, acknowledged, lost);
    std::filesystem::remove_all(folder);
    return lost == 0 ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
    std::map<std::string, std::string> options;
    for (int i = 1; i + 1 < argc; i += 2) options[argv[i]] = argv[i + 1];
    const auto number = [&](const char* name, int usual) {
        return options.contains(name) ? std::atoi(options[name].c_str()) : usual;
    };
    const std::string beside = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "karnvelde-server";
    const std::string program = options.contains("--server") ? options["--server"] : beside;
    std::signal(SIGPIPE, SIG_IGN);
    try {
        if (options.contains("--kills")) return KillAgainAndAgain(program, number("--kills", 100));
        const std::vector<int> counts =
            options.contains("--players") ? std::vector{number("--players", 500)} : std::vector{100, 300, 500};
        PrintTable(program, counts, number("--seconds", 30), number("--rounds", 3));
        return 0;
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "%s\n", reason.what());
        return 1;
    }
}
