#include "engine/Clock.h"

#include <ctime>

#include "engine/DeviceClock.h"

namespace engine {

namespace {

// Maximum length of a frame in seconds. If more time has passed, as after the device's sleep, game time skips the rest.
constexpr double kLongestFrame = 1;

double SecondsOf(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

// Returns the seconds since the device was switched on, including the time in which it slept.
double SteadySeconds() { return SecondsOf(CLOCK_BOOTTIME); }

struct State {
    double start = SteadySeconds(), unixStart = SecondsOf(CLOCK_REALTIME);
    bool manual = false;
    double manualTime = 0, manualUnix = 0, manualAhead = 0;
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

double Clock::UnixTime() { return state.manual ? state.manualUnix : state.unixStart + RealTime(); }

float Clock::TimeScale() { return state.scale; }
void Clock::SetTimeScale(float scale) { state.scale = scale; }
float Clock::FixedStep() { return state.fixedStep; }
void Clock::SetFixedStep(float seconds) { state.fixedStep = seconds; }

void Clock::SetManual(double unixTime) {
    // The next frame begins now, so that it lasts exactly as long as the time by which the test advances the clock.
    state.manualTime = state.frameReal = RealTime();
    state.manualUnix = unixTime;
    state.manual = true;
}

void Clock::Advance(double seconds) {
    state.manualTime += seconds;
    state.manualUnix += seconds;
}

void Clock::Reset() { state = State(); }

double DeviceClock::Ahead() { return state.manual ? state.manualAhead : SecondsOf(CLOCK_REALTIME) - Clock::UnixTime(); }

double DeviceClock::SinceStart() { return state.manual ? state.manualTime : SteadySeconds(); }

void DeviceClock::Follow(double behind) {
    (state.manual ? state.manualUnix : state.unixStart) += Ahead() - behind;
    state.manualAhead = behind;
}

void DeviceClock::Set(double ahead) { state.manualAhead = ahead; }

void Clock::NextFrame() {
    const double now = RealTime();
    double seconds = now - state.frameReal;
    // Limits the frame, unless a test sets the time by hand.
    if (!state.manual) seconds = std::min(seconds, kLongestFrame);
    state.realDelta = static_cast<float>(seconds);
    state.delta = state.realDelta * state.scale;
    state.game += seconds * state.scale;
    state.frameReal = now;
    ++state.frames;
}

}  // namespace engine
