#pragma once

// Prices in diamonds. Client and server share them.

// Returns the price for skipping this many seconds of a job.
int32_t PriceOfTime(int32_t seconds);
// Returns how many seconds at the end of building or research can be skipped for free: `effect`, which is the player's
// value of the effect BuildFreeSpeedUpAddition, but at least the number InitSpeedUp in the table ServerConfig.
int32_t FreeTime(int32_t effect);
// Returns the price for replacing missing units of a resource.
int32_t PriceOfResource(int64_t missing);

int32_t PriceOfAttempt(int bought);  // price of one more attempt at a mission; `bought`: attempts bought today
// Returns the price for renewing the player's list of alliance supplies. `renewed`: how often the player has done that
// today; the first time is free.
int32_t PriceOfNewSupplies(int renewed);

// Returns the item with which the game pays for items that the player gives back: 0 diamonds, 1 metal, 2 energy, 3
// velium, 4 aether. Returns 0 for any other number.
int32_t ItemOfPriceType(int32_t priceType);
