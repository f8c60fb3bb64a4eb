#include "engine/Application.h"

#include <csignal>

#include "engine/render/Window.h"

namespace engine {

namespace {
std::sig_atomic_t volatile stopped = 0;

// Lets the game save and say goodbye when the terminal or the system ends it.
class StopSignal : public Module {
public:
    StopSignal() {
        for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopped = 1; });
    }
    void OnPhase(Phase phase) override {
        if (phase == Phase::Input && stopped) Engine::Current().Quit();
    }
};
}  // namespace

Application::Application(int, char**) {
    Window::Current().Open("Karnvelde", 1280, 720);
    Engine::Get<StopSignal>();
}

int Application::Run() {
    engine_.Run();
    return 0;
}

}  // namespace engine
