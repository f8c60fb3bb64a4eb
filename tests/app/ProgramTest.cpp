#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "app/App.h"
#include "engine/device/Files.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"

namespace {

// The server's program, until it is told to stop.
class ServerProgram {
public:
    explicit ServerProgram(std::vector<std::string> arguments) {
        arguments.insert(arguments.begin(),
                         std::filesystem::read_symlink("/proc/self/exe").parent_path() / "karnvelde-server");
        std::vector<char*> words;
        for (std::string& argument : arguments) words.push_back(argument.data());
        words.push_back(nullptr);
        if (posix_spawn(&id_, words[0], nullptr, nullptr, words.data(), environ) != 0)
            throw std::runtime_error("there is no " + arguments[0]);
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

// The game goes on with the same world when another process takes it over, and hears what a script says.
TEST_F(ProgramTest, TwoProcessesPlayTogether) {
    Start();
    const std::string folder = Files::PrivateFolder(), script = folder + "/script";
    const int port = Server().Port();
    StopServer();
    Files::Write(script, "wait 0.5\nset " + App::accountId + " PlayerInfo {\"level\": 9}\n");
    ServerProgram program({"--world", folder + "/server", "--port", std::to_string(port), "--script", script});
    const auto model = Model<PlayerInfoModel>();
    frameTime = 0.01f;
    patience = 120;
    WaitUntil([&] { return model->GetPlayerInfo()->level == 9; }, "what the script says");
    WaitUntil([] { return OvrenNetworkManager::Instance()->IsNetWork(); }, "the connection");
    const int now = Ask<Msg::ServerTimeInfo>(RouteName::GetServerTime, Msg::ServerTimeInfo{}).now;
    EXPECT_NEAR(now, std::time(nullptr), 5);
    ServerProgram second({"--world", folder + "/server", "--port", "0"});
    WaitUntil([&] { return second.HasEnded(); },
              "the end of the second server, which would overwrite this one's world");
    EXPECT_EQ(program.Stop(), 0);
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
