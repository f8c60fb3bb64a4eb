#pragma once

namespace engine {

// The device's own clock, which somebody can set while the game runs. Clock::UnixTime goes on steadily beside it.
class DeviceClock {
public:
    static double Ahead();              // seconds between the two; below 0 when it is behind
    static double SinceStart();         // seconds since the device was switched on
    static void Follow(double behind);  // from now on, Unix time is what this clock says, less so many seconds
    static void Set(double ahead);      // for tests, while the clock is set by hand
};

}  // namespace engine
