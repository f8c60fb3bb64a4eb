#pragma once

namespace engine {

// The phases of a frame in their order. Each comment names the work of the engine's modules in that phase, and the
// callbacks of components before it.
enum class Phase {
    Input,      // touches, keys, pointer events
    Network,    // responses of web requests, data of sockets
    FixedStep,  // once for each fixed step, after OnFixedStep: physics and its triggers
    Motion,     // after OnFrame, delayed calls and routines: tweens, animators
    Layout,     // after OnLateFrame: canvas layout and meshes
    Draw,       // drawing; then routines that wait for the end of the frame, and destruction
};

// A part of the running program that exists once and ends with the engine, such as input, sound or the settings. It can
// do work in the phases of each frame.
class Module : public Object {
public:
    virtual void OnPhase(Phase /*phase*/) {}
    virtual void OnPause(bool /*paused*/) {}
};

// Runs the game frame by frame. Only one engine can exist at a time. Its destructor destroys all scenes and modules.
class Engine {
public:
    Engine();
    ~Engine();
    Engine(const Engine&) = delete;
    static Engine& Current();

    // Runs one frame. With `seconds`, first advances the clock by that time, for tests that have called
    // Clock::SetManual.
    void Frame();
    void Frame(double seconds);
    // Runs frames at the target rate until `Quit`.
    void Run();
    void Quit();
    void SetTargetFrameRate(int framesPerSecond) { targetFrameRate_ = framesPerSecond; }
    int TargetFrameRate() const { return targetFrameRate_; }
    // Waits until the frame's picture is due. The window does so between drawing a picture and showing it, so that
    // pictures come at even intervals, however long each takes to draw. Returns at once if the frames aren't run by
    // `Run`.
    void AwaitBeat();

    // Stops the game when the device puts it into the background, and lets it go on afterwards.
    void Pause(bool paused);

    // Returns the module of the class T. Creates it at the first call.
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
    std::vector<std::unique_ptr<Module>> modules_;  // all modules, in the order in which they were created
    int targetFrameRate_ = 30;
    double due_ = 0;        // real time at which the last frame's picture was due on the screen
    bool hasBeat_ = false;  // whether the current frame still has to wait until its picture is due
    double fixedTime_ = 0;
    bool quitting_ = false;
};

}  // namespace engine
