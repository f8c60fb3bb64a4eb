#pragma once
#include <cstdint>

// What diamonds buy. Game and server reckon alike.

// What it costs to skip this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
// The last seconds of a job that cost nothing, for a player with this effect.
int32_t FreeTime(int32_t effect);
// What it costs to replace missing units of a resource.
int32_t PriceOfResource(int64_t missing);

int32_t PriceOfAttempt(int bought);       // one more attempt at a mission, after so many today
int32_t PriceOfNewSupplies(int renewed);  // of an alliance, after so many renewals today

// The item that stands for what is paid for items that the player gives back: 0 diamonds, 1 metal, 2 energy, 3 velium,
// 4 aether. 0 for any other number.
int32_t ItemOfPriceType(int32_t priceType);
