#include <fcntl.h>
#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "app/App.h"
#include "engine/device/Files.h"
#include "engine/web/HttpRequest.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"

namespace {

// The server's program, until it is told to stop.
class ServerProgram {
public:
    explicit ServerProgram(std::vector<std::string> arguments, const std::string& log = "") {
        arguments.insert(arguments.begin(),
                         std::filesystem::read_symlink("/proc/self/exe").parent_path() / "karnvelde-server");
        std::vector<char*> words;
        for (std::string& argument : arguments) words.push_back(argument.data());
        words.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        if (!log.empty())
            posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, log.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
        const int fault = posix_spawn(&id_, words[0], &actions, nullptr, words.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        if (fault != 0) throw std::runtime_error("there is no " + arguments[0]);
    }
    int Stop() {
        int status = -1;
        if (id_ > 0) kill(id_, SIGTERM), waitpid(std::exchange(id_, 0), &status, 0);
        return status;
    }
    bool HasEnded() {
        if (id_ > 0 && waitpid(id_, nullptr, WNOHANG) == id_) id_ = 0;
        return id_ == 0;
    }
    ~ServerProgram() { Stop(); }

private:
    pid_t id_ = 0;
};

using ProgramTest = GameTest;
using std::filesystem::perms;

// The game goes on with the same world when another process takes it over, and hears what a script says.
TEST_F(ProgramTest, TwoProcessesPlayTogether) {
    Start();
    const std::string folder = Files::PrivateFolder(), script = folder + "/script", log = folder + "/log";
    const std::string address = Server().Address();
    const int port = Server().Port();
    StopServer();
    std::filesystem::permissions(folder + "/server", perms::others_read | perms::others_exec,
                                 std::filesystem::perm_options::add);
    Files::Write(script, "wait 0.5\nset " + App::accountId + " PlayerInfo {\"level\": 9}\n");
    ServerProgram program({"--world", folder + "/server", "--port", std::to_string(port), "--script", script}, log);
    const auto model = Model<PlayerInfoModel>();
    frameTime = 0.01f;
    patience = 120;
    WaitUntil([&] { return model->GetPlayerInfo()->level == 9; }, "what the script says");
    WaitUntil([] { return OvrenNetworkManager::Instance()->IsNetWork(); }, "the connection");
    const int now = Ask<Msg::ServerTimeInfo>(RouteName::GetServerTime, Msg::ServerTimeInfo{}).now;
    EXPECT_NEAR(now, std::time(nullptr), 5);
    EXPECT_EQ(std::filesystem::status(folder + "/server").permissions(), perms::owner_all);
    const auto request = HttpRequest::Get(address + "nothing%0Aforged");
    WaitUntil([&] { return request->IsDone(); }, "the answer that it isn't there");
    ServerProgram second({"--world", folder + "/server", "--port", "0"});
    WaitUntil([&] { return second.HasEnded(); },
              "the end of the second server, which would overwrite this one's world");
    EXPECT_EQ(program.Stop(), 0);
    std::istringstream lines(Files::ReadText(log));
    int count = 0;
    for (std::string line; std::getline(lines, line); ++count)
        EXPECT_TRUE(line.starts_with("20")) << "no time: " << line;
    EXPECT_GT(count, 1);
}

TEST(ServerProgramTest, OptionsThatMakeNoSenseAreRefused) {
    const std::string world = testing::TempDir() + "/refused world";
    for (std::vector<std::string> mistake : {std::vector<std::string>{"--skript", "x"},
                                             {"--grants", "yes"},
                                             {"--port", "73SO"},
                                             {"--script", "/no file"},
                                             {"on"}}) {
        mistake.insert(mistake.begin(), {"--world", world, "--port", "0"});
        ServerProgram program(mistake);
        for (int tries = 0; tries < 500 && !program.HasEnded(); ++tries) usleep(20'000);
        EXPECT_TRUE(program.HasEnded()) << mistake[4];
    }
    std::filesystem::remove_all(world);
}

}  // namespace
