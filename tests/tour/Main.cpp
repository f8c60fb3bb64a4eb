/*
 * Plays the chosen stops in parallel processes and tells which went wrong. main() picks the stops
 * and sets device, language and player before the first fork, so that each child inherits these
 * settings. Guide starts a child for each stop and counts the failures from their exit states.
 * What the children have seen comes back through one temporary file, since they share no memory
 * with the parent.
 */
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <thread>

#include "engine/Dice.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "tests/support/KeyLanguage.h"
#include "tests/support/Phrasebook.h"
#include "tests/tour/Tour.h"
#include "ui/windows/BaseUI.h"

namespace {

constexpr const char* kUsage = R"(Plays the game's tour, each stop in a new game.
  tour FOLDER [NAME…]   leaves the pictures in FOLDER; with "-" nothing is drawn. A NAME is a stop's or a group's.
  tour --list           names the stops
JOBS says how many are played at once. TOUR_DEVICE may be "phone" (a long one with a notch) or "tablet", TOUR_LANGUAGE "ar"
or "keys" (each text is its key and all parameters that the game hands to it),
TOUR_PLAYER "old" (a player after months of play, as always when nothing is drawn) or "new".
)";
constexpr const char* kWindowNames = "src/ui/windows/UIName.h";
constexpr unsigned kLongestStop = 1800;  // real seconds; the first evening takes half of them on a busy machine

// Each stop is played by a process of its own, which adds what it has seen to a file.
class Guide {
public:
    explicit Guide(std::string folder) : folder_(std::move(folder)) {}
    // Runs in the parent only: children leave through std::exit, which does not destroy main's
    // local objects, so they do not remove the file that others still write to.
    ~Guide() { std::filesystem::remove(seenFile_); }

    int Play(const std::vector<Tour::Stop>& stops, size_t jobs) {
        for (const Tour::Stop& stop : stops) {
            // Blocks until a child ends. With 4 jobs, the fifth stop starts when one of the first
            // four is over.
            if (playing_.size() == jobs) WaitForOne();
            // Text still in the buffer would be copied into the child and printed a second time
            // when it exits.
            std::fflush(stdout);
            const pid_t process = fork();
            if (process == 0) std::exit(PlayHere(stop) ? 0 : 1);
            playing_[process] = &stop;
        }
        while (!playing_.empty()) WaitForOne();
        fmt::print("{} stops, {} went wrong\n", stops.size(), failures_);
        return failures_;
    }

    std::set<std::string> Seen() const {
        std::set<std::string> seen;
        std::ifstream file(seenFile_);
        // Windows seen by several stops count once. A stop that saw nothing leaves an empty line,
        // which matches no window.
        for (std::string name; std::getline(file, name);) seen.insert(name);
        return seen;
    }

private:
    bool PlayHere(const Tour::Stop& stop) const {
        // Ends a stop that hangs: the signal kills the child by default, and the parent reports it
        // as crashed.
        alarm(kLongestStop);
        // Seeded in each child, so a stop's dice do not depend on which others are played.
        Dice::Seed(1);
        Tour tour(stop, folder_);
        const bool isWell = tour.Play();
        // Written for a failed stop too, but not for one that a signal has ended.
        Files::Append(seenFile_, fmt::format("{}\n", fmt::join(tour.Seen(), "\n")));
        return isWell;
    }

    void WaitForOne() {
        int status = 0;
        // Taking the entry out of the map keeps its size equal to the number of running children.
        const Tour::Stop& stop = *playing_.extract(wait(&status)).mapped();
        if (status != 0) ++failures_;
        const char* end = status == 0 ? "" : WIFSIGNALED(status) ? " CRASHED" : " WENT WRONG";
        fmt::print("  {}/{}{}\n", stop.group, stop.name, end);
    }

    const std::string folder_;
    // Named by the parent's process number before any fork, so all children append to the same
    // file.
    const std::string seenFile_ = std::filesystem::temp_directory_path() / fmt::format("karnvelde-seen-{}", getpid());
    std::map<pid_t, const Tour::Stop*> playing_;
    int failures_ = 0;
};

void ListUnseenWindows(const std::set<std::string>& seen) {
    Engine engine;
    const std::string source = Files::ReadText(kWindowNames);
    // Finds quoted names after an equals sign: = "UI_March" yields UI_March.
    const std::regex quoted("=\\s*\"(\\w+)\"");
    std::set<std::string> unseen;
    for (std::sregex_iterator match(source.begin(), source.end(), quoted), end; match != end; ++match) {
        const std::string name = (*match)[1];
        const auto window = Assets::Current().Find<Template>("Prefab2/" + name);
        // Names without a prefab, or whose prefab has no BaseUI, are passed over and not reported
        // as unseen.
        if (window && window->FindClass(BaseUI::StaticClass()) && !seen.contains(name)) unseen.insert(name);
    }
    if (unseen.empty()) return fmt::print("Every window has been seen.\n");
    fmt::print("{} windows are in no picture: {}\n", unseen.size(), fmt::join(unseen, ", "));
}

// Chooses screen and language by environment variables. The default is the reference size, in English.
void ChooseDevice() {
    const std::string language = std::getenv("TOUR_LANGUAGE") ? std::getenv("TOUR_LANGUAGE") : "en";
    if (language == KeyLanguage::kCode) {
        KeyLanguage keys;
        Playthrough::phone.language = language;
        Playthrough::phone.texts = keys.File();
        // Stops name texts in English; this decides whether a text shown in another language is
        // the wanted one. The function owns its copy of the helper, which would otherwise end with
        // this call.
        AutoPlayer::means = [keys](const std::string& shown, std::string_view wanted) mutable {
            return keys.Means(shown, std::string(wanted));
        };
    } else if (language != "en") {
        Playthrough::phone.language = language;
        AutoPlayer::means = [book = Phrasebook(language)](const std::string& shown, std::string_view wanted) mutable {
            return book.Means(shown, wanted);
        };
    }
    const std::string_view device = std::getenv("TOUR_DEVICE") ? std::getenv("TOUR_DEVICE") : "";
    if (device == "phone") Playthrough::phone.width = 2340, Playthrough::phone.notch = 90;
    if (device == "tablet") Playthrough::phone.height = 1440;
    // Overrides what main() has set before. Any value but "old" means a new player.
    if (const char* player = std::getenv("TOUR_PLAYER")) Tour::isOld = player == std::string_view("old");
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    std::vector<Tour::Stop> stops = Tour::Stops();
    if (arguments == std::vector<std::string>{"--list"}) {
        for (const Tour::Stop& stop : stops) fmt::print("{}/{}\n", stop.group, stop.name);
        return 0;
    }
    // Wrong use returns 2, failed stops return 1. "--list" with further arguments ends here as
    // well.
    if (arguments.empty() || arguments[0].starts_with("--")) return fmt::print("{}", kUsage), 2;

    const std::set<std::string> names(arguments.begin() + 1, arguments.end());
    if (!names.empty())
        std::erase_if(stops,
                      [&](const auto& stop) { return !names.contains(stop.name) && !names.contains(stop.group); });
    if (stops.empty()) return fmt::print("There is no such stop.\n"), 2;

    const std::string folder = arguments[0] == "-" ? "" : arguments[0];
    Tour::isOld = folder.empty();
    if (!folder.empty()) std::filesystem::create_directories(folder);
    ChooseDevice();
    const char* jobs = std::getenv("JOBS");
    Guide guide(folder);
    // With JOBS unset, 8 hardware threads give 4 jobs. The lower bound of 1 also covers a JOBS
    // that is not a number, which atoi turns into 0.
    const int failures =
        guide.Play(stops, std::max(jobs ? std::atoi(jobs) : int(std::thread::hardware_concurrency() / 2), 1));
    // Only after a full tour, as a selection of stops would leave many windows unseen, and only if
    // the program is called "tour".
    if (names.empty() && std::filesystem::path(argv[0]).filename() == "tour") ListUnseenWindows(guide.Seen());
    return failures == 0 ? 0 : 1;
}
