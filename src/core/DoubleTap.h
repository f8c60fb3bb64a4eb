#pragma once
#include <limits>

#include "engine/Clock.h"

// Tells the second half of a double tap. Where a button pays again, or undoes what it has just done, as soon as the
// server has answered, that half must not count: on a good line the answer comes before it.
class DoubleTap {
public:
    // To be asked once at each tap.
    bool IsSecond() {
        if (Clock::RealTime() - first_ < kLongest) return true;
        first_ = Clock::RealTime();
        return false;
    }

private:
    static constexpr double kLongest = 0.3;  // seconds
    double first_ = std::numeric_limits<double>::lowest();
};
