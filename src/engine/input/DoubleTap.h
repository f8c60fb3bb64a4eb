#pragma once
#include <algorithm>

#include "engine/Clock.h"
#include "engine/input/Input.h"

namespace engine {

// What belongs to one double tap; see TouchRouter.
class DoubleTap {
public:
    // Seconds that may lie between its halves. A slow device sees the second one some frames later.
    static double Longest() { return std::clamp(3. * Clock::RealDeltaTime(), 0.3, 1.); }

    // Whether its halves may lie there.
    static bool IsSamePlace(Vector2 first, Vector2 second) {
        constexpr float kFarthest = 40;
        return glm::distance(first, second) < kFarthest * FingerPixel();
    }
};

}  // namespace engine
