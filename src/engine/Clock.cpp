#include "engine/Clock.h"

#include <chrono>

namespace engine {

namespace {

double SteadySeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct State {
    double start = SteadySeconds();
    bool manual = false;
    double manualTime = 0, manualUnix = 0;
    double frameReal = 0, game = 0;
    float delta = 0, realDelta = 0, scale = 1, fixedStep = 0.02f;
    int64_t frames = 0;
};
State state;

}  // namespace

double Clock::GameTime() { return state.game; }
float Clock::DeltaTime() { return state.delta; }
float Clock::RealDeltaTime() { return state.realDelta; }
double Clock::RealTime() { return state.manual ? state.manualTime : SteadySeconds() - state.start; }
int64_t Clock::FrameCount() { return state.frames; }

double Clock::UnixTime() {
    if (state.manual) return state.manualUnix;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

float Clock::TimeScale() { return state.scale; }
void Clock::SetTimeScale(float scale) { state.scale = scale; }
float Clock::FixedStep() { return state.fixedStep; }
void Clock::SetFixedStep(float seconds) { state.fixedStep = seconds; }

void Clock::SetManual(double unixTime) {
    state.manualTime = state.frameReal = RealTime();  // the next frame lasts as long as it is told
    state.manualUnix = unixTime;
    state.manual = true;
}

void Clock::Advance(double seconds) {
    state.manualTime += seconds;
    state.manualUnix += seconds;
}

void Clock::Reset() { state = State(); }

void Clock::NextFrame() {
    const double now = RealTime();
    state.realDelta = static_cast<float>(now - state.frameReal);
    state.delta = state.realDelta * state.scale;
    state.game += (now - state.frameReal) * state.scale;
    state.frameReal = now;
    ++state.frames;
}

}  // namespace engine
