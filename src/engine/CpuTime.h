#pragma once
#include <ctime>

namespace engine {

// Seconds that the processor has worked for this thread. They don't depend on how busy the machine is with other
// things.
inline double CpuTime() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
}

}  // namespace engine
