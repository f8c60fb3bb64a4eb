#pragma once
#include <cstdint>

namespace engine {

// The one source of time. Game time follows the time scale; real time does not. Nothing else reads the
// system's clock, so a test can set the time by hand and play a day in a moment.
class Clock {
public:
    static double GameTime();      // scaled seconds since the start, as of this frame
    static float DeltaTime();      // scaled seconds since the previous frame
    static float RealDeltaTime();  // real seconds since the previous frame
    static double RealTime();      // real seconds since the start, also within a frame; goes on while the device sleeps
    // Seconds since 1970. The device's clock is read only at the start: setting it later can't finish the player's
    // timers.
    static double UnixTime();
    static int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);
    static float FixedStep();  // game seconds between two steps of the physics
    static void SetFixedStep(float seconds);

    // Stops the real clock: from now on, time moves by `Advance` only.
    static void SetManual(double unixTime);
    static void Advance(double seconds);

    // Called by the engine: `Reset` returns to the start, `NextFrame` begins the next frame.
    static void Reset();
    static void NextFrame();
};

}  // namespace engine
