#pragma once

// Shares stand in tables and messages as ten-thousandths of the whole: 1500 is 15 %.
inline constexpr int32_t kWholeShare = 10000;
constexpr double AsFraction(int32_t share) { return static_cast<double>(share) / kWholeShare; }

// Returns how long work takes if its speed is raised by this share.
inline int32_t Shorten(int32_t seconds, int32_t share) {
    return static_cast<int32_t>(std::ceil(seconds / (1 + AsFraction(share))));
}
