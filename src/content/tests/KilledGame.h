#pragma once
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

#include "engine/device/Files.h"

// Runs `play` in a process of its own and kills it some time after its first report. `play` never ends, and reports the
// number of each save. Returns the last reported number.
template <class Play>
int32_t PlayAndKill(unsigned microseconds, const Play& play) {
    int reports[2];
    if (pipe(reports) != 0) throw std::runtime_error("no pipe");
    const pid_t game = fork();
    if (game == 0)
        play([&](int32_t save) {
            if (write(reports[1], &save, sizeof save) < 0) _exit(1);
        });
    close(reports[1]);
    int32_t saved = 0, next = 0;
    if (read(reports[0], &saved, sizeof saved) > 0) usleep(microseconds);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    while (read(reports[0], &next, sizeof next) == sizeof next) saved = next;
    close(reports[0]);
    return saved;
}

// A device folder for games that are killed again and again. It lies in memory, because a disk would take most of the
// test's time.
class DeviceFolder {
public:
    DeviceFolder() {
        if (!mkdtemp(path_.data())) throw std::runtime_error("no folder");
    }
    ~DeviceFolder() { engine::Files::Delete(path_); }
    operator const std::string&() const { return path_; }
    std::string operator+(const char* name) const { return path_ + name; }

private:
    std::string path_ =
        (engine::Files::FolderExists("/dev/shm") ? "/dev/shm" : "/tmp") + std::string("/karnvelde-XXXXXX");
};
