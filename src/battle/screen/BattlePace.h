#pragma once

// Functions that set the speed of a battle. Unless it is paused, the battle makes fifty steps per second of real time
// at every speed.
namespace BattlePace {

inline void Set(float scale) {
    Clock::SetTimeScale(scale);
    if (scale > 0) Clock::SetFixedStep(0.02f * scale);
}
inline void Normal() { Set(1); }
inline void Slow() { Set(0.5f); }  // sets half the usual speed, while the player aims a skill
inline void Pause() { Set(0); }

// The speed for the moment in which a skill of the player hits. The camera goes on as usual meanwhile.
constexpr float kHold = 0.12f;
inline bool IsSlow() { return Clock::TimeScale() < 1 && Clock::TimeScale() != kHold; }

}  // namespace BattlePace
