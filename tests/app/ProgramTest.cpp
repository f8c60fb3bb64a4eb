#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "protocol/RouteName.h"
#include "tests/support/OnlineTest.h"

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
    ~ServerProgram() { Stop(); }

private:
    pid_t id_ = 0;
};

class ProgramTest : public OnlineTest {};

// The game goes on with the same world when another process takes it over, and hears what a script says.
TEST_F(ProgramTest, TwoProcessesPlayTogether) {
    LogIn();
    const std::string folder = Files::PrivateFolder(), script = folder + "/script";
    const int port = server->Port();
    KillServer();
    Files::Write(script, "wait 0.5\nset player PlayerInfo {\"level\": 9}\n");
    ServerProgram program({"--world", folder + "/server", "--port", std::to_string(port), "--script", script});
    const auto model = Model<PlayerInfoModel>();
    const bool isHeard = Wait([&] {
        engine.Frame(0.01);
        return model->GetPlayerInfo()->level == 9;
    });
    EXPECT_TRUE(isHeard);
    const int now = Ask<Msg::ServerTimeInfo>(RouteName::GetServerTime, Msg::ServerTimeInfo{}).now;
    EXPECT_NEAR(now, std::time(nullptr), 5);
    EXPECT_EQ(program.Stop(), 0);
}

}  // namespace
