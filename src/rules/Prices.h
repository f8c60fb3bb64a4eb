#pragma once
#include <cstdint>

// Prices in diamonds. Client and server share them.

// Returns the price for skipping this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
// Returns the number of seconds at the end of a job that can be skipped for free. `effect` is the player's bonus.
int32_t FreeTime(int32_t effect);
// Returns the price for replacing missing units of a resource.
int32_t PriceOfResource(int64_t missing);

int32_t PriceOfAttempt(int bought);       // price of one more attempt at a mission; `bought`: attempts bought today
int32_t PriceOfNewSupplies(int renewed);  // price of an alliance's new supplies; `renewed`: renewals today

// Returns the item with which the game pays for items that the player gives back: 0 diamonds, 1 metal, 2 energy, 3
// velium, 4 aether. Returns 0 for any other number.
int32_t ItemOfPriceType(int32_t priceType);
