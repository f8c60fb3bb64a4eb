#pragma once
#include "gds/ExpeditionMission.h"

// Buys one more attempt at a mission that has only a few of them a day, if the player agrees. His VIP level says how
// often he can.
int PriceOfChallenge(const Ovren::GDS::ExpeditionMission& mission);
void BuyChallenge(const Ovren::GDS::ExpeditionMission& mission, bool tellsHowMany, Delegate<void()> bought);
