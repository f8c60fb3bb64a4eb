#pragma once
#include "gds/ExpeditionMission.h"

// Functions for missions that allow only a few attempts a day. BuyChallenge sells another attempt if the player agrees.
// The VIP level limits the number of purchases.
int PriceOfChallenge(const Ovren::GDS::ExpeditionMission& mission);
void BuyChallenge(const Ovren::GDS::ExpeditionMission& mission, bool tellsHowMany, Delegate<void()> bought);
