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

}  // namespace BattlePace
