#include "engine/Engine.h"

#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/Stage.h"

namespace engine {

namespace {
// Maximum number of physics steps in one frame; after a long frame the remaining steps are dropped.
constexpr int kMaxFixedSteps = 15;
Engine* current = nullptr;
bool isPaused = false;  // whether the device has put the game into the background
}  // namespace

Engine& Engine::Current() {
    if (!current) throw std::logic_error("the engine is not running");
    return *current;
}

Engine::Engine() {
    if (current) throw std::logic_error("only one engine can run at a time");
    Clock::Reset();
    current = this;
    isPaused = false;
    Get<Stage>();
}

Engine::~Engine() {
    Get<Stage>().Clear();
    while (!modules_.empty()) modules_.pop_back();
    current = nullptr;
}

size_t Engine::NewSlot() {
    static size_t count = 0;
    return count++;
}

void Engine::RunPhase(Phase phase) {
    for (size_t i = 0; i < modules_.size(); ++i)
        Guarded(*modules_[i], "a frame's phase", [&] { modules_[i]->OnPhase(phase); });
}

void Engine::Frame() {
    // In the background the game stands still. It only receives input, such as the player's return, and data from the
    // server.
    if (isPaused) {
        RunPhase(Phase::Input);
        RunPhase(Phase::Network);
        return;
    }
    Clock::NextFrame();
    Stage& stage = Get<Stage>();
    RunPhase(Phase::Input);
    RunPhase(Phase::Network);
    stage.RunStarts();

    fixedTime_ += Clock::DeltaTime();
    for (int steps = 0; Clock::FixedStep() > 0 && fixedTime_ >= Clock::FixedStep(); ++steps) {
        if (steps == kMaxFixedSteps) {
            fixedTime_ = 0;
            break;
        }
        fixedTime_ -= Clock::FixedStep();
        stage.RunFixedStep();
        stage.RunRoutines(RoutineMoment::FixedStep);
        RunPhase(Phase::FixedStep);
    }

    stage.RunStarts();
    stage.RunFrame();
    stage.RunCalls();
    stage.RunRoutines(RoutineMoment::Frame);
    RunPhase(Phase::Motion);
    stage.RunLateFrame();
    RunPhase(Phase::Layout);
    RunPhase(Phase::Draw);
    stage.RunRoutines(RoutineMoment::EndOfFrame);
    stage.CleanUp();
}

void Engine::Frame(double seconds) {
    Clock::Advance(seconds);
    Frame();
}

void Engine::Run() {
    while (!quitting_) {
        hasBeat_ = true;
        Frame();
        // Waits until the next picture is due, unless the window has already waited while showing this one.
        AwaitBeat();
    }
}

void Engine::AwaitBeat() {
    if (!std::exchange(hasBeat_, false)) return;
    const double now = Clock::RealTime();
    // A picture is due one interval after the previous one. If it is late, the next interval is counted from now.
    due_ = std::max(due_ + 1.0 / std::max(targetFrameRate_, 1), now);
    std::this_thread::sleep_for(std::chrono::duration<double>(due_ - now));
}

void Engine::Quit() {
    if (quitting_) return;
    quitting_ = true;
    Get<Stage>().ForEachComponent(
        [](Component& component) { Guarded(component, "OnApplicationQuit", [&] { component.OnApplicationQuit(); }); });
}

void Engine::Pause(bool paused) {
    isPaused = paused;
    for (size_t i = 0; i < modules_.size(); ++i) modules_[i]->OnPause(paused);
    Get<Stage>().ForEachComponent([paused](Component& component) {
        Guarded(component, "OnApplicationPause", [&] { component.OnApplicationPause(paused); });
    });
}

}  // namespace engine
