#pragma once
#include <cstdint>

namespace engine {

// The time of the game and its server. Game time follows the time scale; real time does not. No rule of the game uses
// another clock, so a test can set the time by hand and play a day in a moment.
class Clock {
public:
    static double GameTime();      // scaled seconds since the start; stays the same during a frame
    static float DeltaTime();      // scaled seconds since the previous frame
    static float RealDeltaTime();  // real seconds since the previous frame
    static double RealTime();      // real seconds since the start; goes on during a frame and while the device sleeps
    // Seconds since 1970. The device's clock is read only at the start, so that the player can't finish timers by
    // setting it. DeviceClock::Follow reads it again.
    static double UnixTime();
    static int64_t FrameCount();

    static float TimeScale();
    static void SetTimeScale(float scale);
    static float FixedStep();  // game seconds between two steps of the physics
    static void SetFixedStep(float seconds);

    // Sets the Unix time and stops the real clock. After that, only `Advance` moves the time.
    static void SetManual(double unixTime);
    static void Advance(double seconds);

    // Called by the engine: `Reset` sets all times back to their start, `NextFrame` begins the next frame.
    static void Reset();
    static void NextFrame();
};

}  // namespace engine
