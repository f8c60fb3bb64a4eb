#include <fcntl.h>
#include <fmt/chrono.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>

#include "engine/CpuTime.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "server/host/GameServer.h"
#include "server/host/Script.h"
#include "server/host/SharedTables.h"
#include "server/player/TestGrants.h"
#include "server/social/BotPhrases.h"
#include "tables/TableSource.h"

namespace {

std::sig_atomic_t volatile isStopped = 0;

constexpr const char* kUsage =
    "Usage: karnvelde-server --world FOLDER --port PORT [--content FOLDER] [--script FILE] [--grants on|off]\n"
    "  --world    where accounts, the world and the server's certificate are kept\n"
    "  --content  what clients can load; server/host/Downloads.h tells what may stand there\n"
    "  --script   commands, also from a pipe or /dev/stdin; server/host/Script.h tells which\n"
    "  --grants   players may give themselves what they like, from the developers' menu\n";

using Options = std::map<std::string, std::string>;

int ToPort(const std::string& text) {
    uint16_t port = 0;
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, port);
    if (error != std::errc() || rest != end) throw std::invalid_argument(text + " is no port");
    return port;
}

// Reads the options of the command line. Returns nothing if an option is unknown, has no valid value, or is missing
// although the server needs it.
std::optional<Options> ReadOptions(int argc, char** argv) {
    Options options{{"--world", ""}, {"--port", ""}, {"--content", ""}, {"--script", ""}, {"--grants", "off"}};
    for (int i = 1; i < argc; i += 2) {
        if (!options.contains(argv[i]) || i + 1 == argc) return std::nullopt;
        options[argv[i]] = argv[i + 1];
    }
    const bool isSound = options["--grants"] == "on" || options["--grants"] == "off";
    return isSound && !options["--world"].empty() && !options["--port"].empty() ? std::optional(options) : std::nullopt;
}

// Set when the program has started again by itself to repair the world: the time of that, in seconds since 1970.
constexpr const char* kRepairTime = "KARNVELDE_REPAIR_TIME";

// Starts the program again in the same process, so that it repairs the damaged world. If the world was already damaged
// within the last day, the machine probably fails: then the server ends, so that its operator notices it.
int StartAgain(char** argv) {
    constexpr int64_t kDay = 24 * 3600;
    const char* last = std::getenv(kRepairTime);
    const int64_t now = std::time(nullptr);
    if (last && now - std::atoll(last) < kDay) {
        std::fputs(
            "The world's file is damaged for the second time within a day. Check the disk and the memory of this "
            "machine. The next start repairs the file.\n",
            stderr);
        return 1;
    }
    setenv(kRepairTime, std::to_string(now).c_str(), /*overwrite=*/1);
    execv("/proc/self/exe", argv);
    std::perror("The server cannot start again");
    return 1;
}

int OpenScript(const std::string& name) {
    const int file = open(name.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    if (file < 0 && !name.empty()) throw std::runtime_error("the script " + name + " can't be read");
    if (std::getenv(kRepairTime)) lseek(file, 0, SEEK_END);  // the commands have been carried out before the repair
    return file;
}

// Returns the part of the command script that has arrived since the last call. Doesn't wait for more.
std::string ReadMore(int file) {
    char text[4096];
    const ssize_t length = file < 0 ? 0 : read(file, text, sizeof(text));
    return std::string(text, length > 0 ? static_cast<size_t>(length) : 0);
}

// Raises the limit of open files to the highest allowed. Each connection needs one, and the usual limit of 1024 is
// lower than the number of connections that the server takes.
void AllowManyOpenFiles() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

// Refuses a world that another server process uses: each would overwrite what the other has stored. The lock ends with
// the process, however it ends. If the other server is just ending, this waits for it, up to 5 seconds. If the file
// system has no locks, the server starts without one.
void LockWorld(const std::string& folder) {
    Files::CreateFolder(folder);
    const int file = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    for (int tries = 0; flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; usleep(100'000))
        if (++tries == 50) throw std::runtime_error("another server plays the world in " + folder);
}

// Writes a message of the log on a single line. Parts of messages, such as an unknown route, come from clients and must
// not begin lines of their own.
void WriteWithTime(engine::LogLevel level, std::string_view message) {
    static constexpr const char* kNames[] = {"", "warning: ", "error: "};
    std::string line(message);
    std::ranges::replace_if(
        line, [](unsigned char letter) { return letter < ' ' || letter == 0x7F; }, ' ');
    std::fprintf(stderr, "%s %s%s\n", fmt::format("{:%F %T}", fmt::gmtime(std::time(nullptr))).c_str(),
                 kNames[static_cast<int>(level)], line.c_str());
}

// Seconds of processor time; if one round of the server's loop takes longer, that is logged, because players had to
// wait.
constexpr double kLongTurn = 0.02;

}  // namespace

int main(int argc, char** argv) {
    std::optional<Options> given = ReadOptions(argc, argv);
    if (!given) return std::fputs(kUsage, stderr), 2;
    Options& options = *given;
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
    // If a file reaches the system's size limit, writing to it now fails with an error, as on a full disk. Without this
    // line the signal would end the server.
    std::signal(SIGXFSZ, SIG_IGN);
    AllowManyOpenFiles();
    try {
        Engine engine;
        engine::SetLogSink(WriteWithTime);
        if (const std::string& content = options["--content"];
            !content.empty() && !std::filesystem::is_directory(content))
            throw std::runtime_error("there is no folder " + content);
        LockWorld(options["--world"]);
        server::GameServer server({options["--world"], options["--content"], ToPort(options["--port"])});
        SetTableSource([](const std::string& name) {
            const auto shared = server::SharedTables::Current().TextOf(name);
            return shared ? shared : ReadOwnTable(name);
        });
        server::TestGrants::Current().areAllowed = options["--grants"] == "on";
        server::Script script(server);
        const int commands = OpenScript(options["--script"]);
        const std::future<void> learning = server::LearnExamples();
        LogInfo("The game server listens on {}", server.Address());
        while (!isStopped && !server.IsDamaged()) {
            script.Add(ReadMore(commands));
            script.Work();
            const double start = engine::CpuTime();
            server.Poll(0.02);
            if (const double turn = engine::CpuTime() - start; turn > kLongTurn)
                LogInfo("a turn has taken {:.0f} ms", turn * 1000);
        }
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "The server cannot start: %s\n", reason.what());
        return 1;
    }
    return isStopped ? 0 : StartAgain(argv);
}
