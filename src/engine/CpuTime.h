#pragma once
#include <ctime>

namespace engine {

// Returns the seconds of processor time that this thread has used. Other programs on the machine don't add to it.
inline double CpuTime() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
}

}  // namespace engine
