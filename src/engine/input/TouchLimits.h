#pragma once
#include <algorithm>

#include "engine/Clock.h"
#include "engine/Math.h"
#include "engine/device/Screen.h"

namespace engine {

// What tells a tap from a drag, from a double tap and from a finger that only rests. The whole game asks here or a
// `Touch`, so that nothing a hand does falls in between.

// Ways of a finger are judged as on a screen that is 1080 pixels high: this is one of those in pixels of ours.
inline float FingerPixel() { return static_cast<float>(Screen::Height()) / 1080; }

// A finger that taps rolls by a millimetre or two. One that goes farther drags.
inline float FarthestRoll() { return 20 * FingerPixel(); }

// How far things come along in the frame in which a finger begins to drag them: what it has gone beyond a roll, which
// may be a whole flick. `way` counts from the press, `delta` from the last frame.
inline Vector2 FirstPull(Vector2 way, Vector2 delta) {
    const float length = glm::length(way);
    const Vector2 pull = length > FarthestRoll() ? way * (1 - FarthestRoll() / length) : Vector2(0);
    return glm::length(pull) < glm::length(delta) ? pull : delta;
}

// In such pixels a second. What glides faster can't be aimed at: a finger that comes down there only stops it.
inline constexpr float kFastestAim = 100;

// In seconds. Some people press for long; but whoever rests for longer on the scene has thought better of it.
inline constexpr double kLongestTap = 2;

// What belongs to one double tap; see TouchRouter.
class DoubleTap {
public:
    // Seconds that may lie between its halves. A slow device sees the second one some frames later.
    static double Longest() { return std::clamp(3. * Clock::RealDeltaTime(), 0.3, 1.); }

    // Whether its halves may lie there.
    static bool IsSamePlace(Vector2 first, Vector2 second) {
        constexpr float kFarthest = 100;
        return glm::distance(first, second) < kFarthest * FingerPixel();
    }
};

}  // namespace engine
