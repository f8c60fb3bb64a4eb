#include "engine/Application.h"

#include <sys/stat.h>

#include <csignal>
#include <cstdlib>
#include <stdexcept>

#include "engine/content/Scenes.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/media/Audio.h"
#include "engine/render/Window.h"
#include "engine/web/Network.h"

namespace engine {

namespace {

std::sig_atomic_t volatile stopped = 0;

// Quits the game in an orderly way when the terminal or the system ends the program, so that it can still save.
class StopSignal : public Module {
public:
    StopSignal() {
        for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopped = 1; });
        // Without this, the system would end the program when a file reaches its size limit. Now writing fails as on a
        // full disk.
        std::signal(SIGXFSZ, SIG_IGN);
    }
    void OnPhase(Phase phase) override {
        if (phase == Phase::Input && stopped) Engine::Current().Quit();
    }
};

std::string UsualDataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME")) return std::string(folder) + "/karnvelde";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/karnvelde";
}

// Throws if the machine has a screen on which the game can't be shown. Without a screen, for example in tests, the game
// runs without a picture.
void RequirePicture() {
    const char* screen = std::getenv("DISPLAY") ? std::getenv("DISPLAY") : std::getenv("WAYLAND_DISPLAY");
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    if (!screen || (driver && std::string_view(driver) == "offscreen")) return;
    const Window& window = Window::Current();
    if (!window.IsSeen()) throw std::runtime_error(fmt::format("the screen \"{}\" cannot be reached", screen));
    if (!window.IsOpen()) throw std::runtime_error("it needs OpenGL ES 3, which this screen does not offer");
}

}  // namespace

Application::Application(int argc, char** argv) {
    Engine::Get<StopSignal>();
    std::string dataFolder = UsualDataFolder();
    bool isForDevelopers = false;
    for (int i = 1; i < argc; ++i) {
        const std::string option = argv[i], value = option != "--debug" && i + 1 < argc ? argv[++i] : "";
        if (option == "--debug")
            isForDevelopers = true;
        else if (option == "--data" && !value.empty())
            dataFolder = value;
        else if (option == "--trust" && !value.empty())
            Network::Trust(Files::ReadText(value));
        else
            throw std::invalid_argument("there is no option " + option + "; see --help");
    }
    umask(S_IRWXG | S_IRWXO);  // other users can't read the game's new files, such as the player's mail
    Files::SetDeviceFolder(dataFolder);
    Device::Current().facts.isForDevelopers = isForDevelopers;
    Window::Current().Open("Karnvelde", 1280, 720);
    RequirePicture();
    Window::Current().FollowScreen();
    // Without a visible window, the game makes no sound.
    if (Window::Current().IsOpen() && Window::Current().IsSeen()) Audio::Current().OpenLoudspeaker();
}

int Application::Run(const std::string& firstScene) {
    Scenes::Current().Load(firstScene);
    engine_.Run();
    return 0;
}

}  // namespace engine
