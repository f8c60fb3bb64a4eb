#pragma once
#include <cstdint>

// What it costs, in diamonds, to skip this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
