#pragma once
#include <cstdint>

// What diamonds buy. Game and server reckon alike.

// What it costs to skip this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
// What it costs to replace missing units of a resource.
int32_t PriceOfResource(int64_t missing);
