#include "tests/support/InACopy.h"

#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/device/Files.h"

namespace {

// A copy of all files that the device and the server have stored. It is restored into the same files, because
// databases are open.
class Stored {
public:
    Stored() {
        const auto device = std::filesystem::path(Files::PrivateFolder()).parent_path();
        for (const auto& file : std::filesystem::recursive_directory_iterator(device))
            if (file.is_regular_file()) contents_[file.path()] = Files::ReadText(file.path());
    }
    ~Stored() {
        for (const auto& [path, content] : contents_)
            std::ofstream(path, std::ios::binary | std::ios::trunc) << content;
    }

private:
    std::map<std::filesystem::path, std::string> contents_;
};

// Waits until no message is on its way: after the fork, only one of the two processes could receive it.
void Rest(Playthrough& game) {
    for (int times = 0; times < 5; ++times) {
        game.Settle();
        usleep(1000);
    }
}

[[noreturn]] void Play(Playthrough& game, const std::function<std::string()>& play, int answer) {
    std::string said;
    try {
        said = play();
        Rest(game);
    } catch (const std::exception& failure) {
        said = failure.what();
    }
    [[maybe_unused]] const auto written = write(answer, said.data(), said.size());
    _exit(0);  // nothing is closed: the other process still needs it
}

}  // namespace

std::string InACopy(Playthrough& game, const std::function<std::string()>& play) {
    int answer[2];
    if (pipe(answer) != 0) return "no pipe";
    Rest(game);
    const Stored stored;
    std::fflush(nullptr);
    const pid_t copy = fork();
    if (copy == 0) Play(game, play, answer[1]);
    close(answer[1]);
    std::string said;
    char part[4096];
    for (ssize_t size; (size = read(answer[0], part, sizeof part)) > 0;) said.append(part, size);
    close(answer[0]);
    int status = 0;
    waitpid(copy, &status, 0);
    return status == 0 ? said : fmt::format("the copy ended with {}", status);
}
