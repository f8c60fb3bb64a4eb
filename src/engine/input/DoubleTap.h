#pragma once
#include <algorithm>
#include <limits>

#include "engine/Clock.h"

namespace engine {

// Tells the second half of a double tap, for a button that another one may have replaced by then: on a good line the
// server's answer comes before it. Where a list has lost a row by then, the TouchRouter does so by itself.
class DoubleTap {
public:
    // Seconds that may lie between its halves. A slow device sees the second one some frames later.
    static double Longest() { return std::clamp(3. * Clock::RealDeltaTime(), 0.3, 1.); }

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
