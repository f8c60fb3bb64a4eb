#pragma once
#include <algorithm>
#include <limits>

#include "engine/Clock.h"
#include "engine/input/Input.h"

namespace engine {

// Tells the second half of a double tap, for a button that another one may have replaced by then: on a good line the
// server's answer comes before it. Where a list has lost a row by then, the TouchRouter does so by itself.
class DoubleTap {
public:
    // Seconds that may lie between its halves. A slow device sees the second one some frames later.
    static double Longest() { return std::clamp(3. * Clock::RealDeltaTime(), 0.3, 1.); }

    // Whether its halves may lie there.
    static bool IsSamePlace(Vector2 first, Vector2 second) {
        constexpr float kFarthest = 40;
        return glm::distance(first, second) < kFarthest * FingerPixel();
    }

    // To be asked once at each tap.
    bool IsSecond() {
        if (Clock::RealTime() - first_ < Longest()) return true;
        first_ = Clock::RealTime();
        return false;
    }

private:
    double first_ = std::numeric_limits<double>::lowest();
};

}  // namespace engine
