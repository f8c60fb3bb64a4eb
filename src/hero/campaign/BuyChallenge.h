#pragma once
#include "gds/ExpeditionMission.h"

// Returns the price in diamonds of another attempt at a mission that allows only a few attempts a day.
int PriceOfChallenge(const Ovren::GDS::ExpeditionMission& mission);
// Sells another attempt at the mission if the player agrees, and then calls `bought`. If the player has bought as many
// today as the VIP level allows, offers a higher VIP level instead. With `tellsHowMany`, the question says how many
// attempts the player can still buy.
void BuyChallenge(const Ovren::GDS::ExpeditionMission& mission, bool tellsHowMany, Delegate<void()> bought);
