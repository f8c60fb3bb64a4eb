#pragma once
#include <memory>
#include <vector>

#include "engine/Object.h"

namespace engine {

// The parts of a frame, in their order. What components do happens in between, as the comments say.
enum class Phase {
    Input,      // touches, keys, pointer events
    Network,    // answers of web requests and sockets
    FixedStep,  // once or more for each fixed step, after OnFixedStep: physics and its triggers
    Motion,     // after OnFrame, delayed calls and routines: tweens, animators
    Layout,     // after OnLateFrame: canvas layout and meshes
    Draw,       // then routines that wait for the end of the frame, and destruction
};

// A part of the engine that has something to do in every frame: input, physics, canvas, sound…
class Module : public Object {
public:
    virtual void OnPhase(Phase /*phase*/) {}
    virtual void OnPause(bool /*paused*/) {}
};

// Runs the frames. One exists at a time; when it ends, so do all scenes and modules.
class Engine {
public:
    Engine();
    ~Engine();
    Engine(const Engine&) = delete;
    static Engine& Current();

    // One frame, by the clock; or, after Clock::SetManual, one that lasts `seconds`.
    void Frame();
    void Frame(double seconds);
    // Frames at the target rate until Quit.
    void Run();
    void Quit();
    void SetTargetFrameRate(int framesPerSecond) { targetFrameRate_ = framesPerSecond; }
    int TargetFrameRate() const { return targetFrameRate_; }
    // Waits until the frame's picture is due. The window does so between drawing a picture and showing it: pictures
    // then come at an even beat, however long each takes to draw. Returns at once if `Run` doesn't run the frames.
    void AwaitBeat();

    // The device puts the game into the background, or back to the front.
    void Pause(bool paused);

    // The one module of that class; it is made when it is first asked for.
    template <class T>
    static T& Get() {
        static const size_t slot = NewSlot();
        Engine& engine = Current();
        if (slot >= engine.slots_.size()) engine.slots_.resize(slot + 1);
        if (!engine.slots_[slot]) {
            auto module = std::make_unique<T>();
            engine.slots_[slot] = module.get();
            engine.modules_.push_back(std::move(module));
        }
        return static_cast<T&>(*engine.slots_[slot]);
    }

private:
    static size_t NewSlot();
    void RunPhase(Phase phase);

    std::vector<Module*> slots_;
    std::vector<std::unique_ptr<Module>> modules_;  // in the order in which they were made
    int targetFrameRate_ = 30;
    double due_ = 0;        // real time of the last beat
    bool hasBeat_ = false;  // the current frame still has to wait for its beat
    double fixedTime_ = 0;
    bool quitting_ = false;
};

}  // namespace engine
