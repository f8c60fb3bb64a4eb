#pragma once

// How fast a battle goes. Whatever happens in it follows, and it makes fifty steps in a second of the player's time.
namespace BattlePace {

inline void Set(float scale) {
    Clock::SetTimeScale(scale);
    if (scale > 0) Clock::SetFixedStep(0.02f * scale);
}
inline void Normal() { Set(1); }
inline void Slow() { Set(0.5f); }  // while the player aims
inline void Pause() { Set(0); }

}  // namespace BattlePace
