#pragma once

namespace engine {

// The device's own clock, which the player can set while the game runs. Clock::UnixTime doesn't jump with it.
class DeviceClock {
public:
    static double Ahead();  // seconds by which the device's clock is ahead of Clock::UnixTime; negative if it is behind
    static double SinceStart();         // seconds since the device was switched on
    static void Follow(double behind);  // sets Clock::UnixTime to the device's clock minus `behind` seconds
    static void Set(double ahead);      // sets the result of Ahead, for tests that advance the time by hand
};

}  // namespace engine
