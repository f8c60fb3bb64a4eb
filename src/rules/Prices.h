#pragma once
#include <cstdint>

// What diamonds buy. Game and server reckon alike.

// What it costs to skip this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
// What it costs to replace missing units of a resource.
int32_t PriceOfResource(int64_t missing);

// The item that stands for what is paid for items that the player gives back: 0 diamonds, 1 metal, 2 energy, 3 velium,
// 4 aether. 0 for any other number.
int32_t ItemOfPriceType(int32_t priceType);
