#pragma once
#include "server/world/marches/March.h"

// What players are told by mail of marches that bring no report.
namespace server {

void MailTargetGone(World& world, const March& march);
void MailTurnedAway(World& world, const March& march);
void MailDelivery(World& world, const March& transport, const std::vector<int64_t>& goods);  // to both ends
void MailGuardArrived(World& world, const March& guard);                                     // to the city's owner
void MailGuardSentHome(World& world, const March& guard);

}  // namespace server
