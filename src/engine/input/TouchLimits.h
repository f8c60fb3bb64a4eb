#pragma once
#include "engine/device/Screen.h"

namespace engine {

// The limits that distinguish taps, drags, double taps and resting fingers. All code uses these functions or a `Touch`,
// so that no movement of a finger counts as both a tap and a drag, or as neither.

// Distances are measured as on a screen that is 1080 pixels high. Returns the size of such a pixel in real pixels.
inline float FingerPixel() { return static_cast<float>(Screen::Height()) / 1080; }

// Returns the largest distance that a tapping finger may roll, in pixels. A finger that moves further drags.
inline float FarthestRoll() { return 20 * FingerPixel(); }

// Returns how far the dragged content moves in the first frame of a drag: as far as the finger has moved since the
// press (`way`), minus `FarthestRoll()`. The result is at most as long as `delta`, the movement since the previous
// frame. At a low frame rate, a whole flick can fall into this frame.
inline Vector2 FirstPull(Vector2 way, Vector2 delta) {
    const float length = glm::length(way);
    const Vector2 pull = length > FarthestRoll() ? way * (1 - FarthestRoll() / length) : Vector2(0);
    return glm::length(pull) < glm::length(delta) ? pull : delta;
}

// Speed in FingerPixels per second. The player can't aim at anything that glides faster, so a finger that goes down on
// it only stops it.
inline constexpr float kFastestAim = 100;

// Longest duration of a tap on the scene, in seconds. Some people press long, but a finger that rests longer than this
// isn't meant as a tap.
inline constexpr double kLongestTap = 2;

// Returns the longest pause between the two taps of a double tap, in seconds. On a slow device the second tap is seen
// some frames later.
inline double LongestTapPause() { return std::clamp(3. * Clock::RealDeltaTime(), 0.3, 1.); }

// Returns whether two taps are so close together that a player may mean the same place.
inline bool IsSamePlace(Vector2 first, Vector2 second) {
    constexpr float kFarthest = 100;
    return glm::distance(first, second) < kFarthest * FingerPixel();
}

}  // namespace engine
