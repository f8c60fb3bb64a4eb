#pragma once
#include <limits>

#include "engine/Clock.h"

// Tells the second half of a double tap, for a button that another one may have replaced by then: on a good line the
// server's answer comes before it. The same order is not sent twice anyway (AskOnce).
class DoubleTap {
public:
    static constexpr double kLongest = 0.3;  // seconds

    // To be asked once at each tap.
    bool IsSecond() {
        if (Clock::RealTime() - first_ < kLongest) return true;
        first_ = Clock::RealTime();
        return false;
    }

private:
    double first_ = std::numeric_limits<double>::lowest();
};
