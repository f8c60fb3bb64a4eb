#pragma once
#include "server/world/marches/March.h"

// Mails about marches that bring no report.
namespace server {

void MailTargetGone(World& world, const March& march);
void MailTurnedAway(World& world, const March& march);
// Mails the list of the delivered goods to the sender and the receiver.
void MailDelivery(World& world, const March& transport, const std::vector<int64_t>& goods);
void MailGuardArrived(World& world, const March& guard);  // mails the owner of the city that the guard protects
void MailGuardSentHome(World& world, const March& guard);
void MailGuardRecalled(World& world, const March& guard);  // mails the owner of the city that the guard has left
void MailGarrisonFull(World& world, const March& guard);
void MailScoutsTurnedAway(World& world, const March& scouts);
// Mails the place's holder, if it is an alliance's building.
void MailBuildingAttacked(World& world, const MapNode& node);
void MailDepositEmpty(World& world, const March& gatherer);
void MailDepositLost(World& world, const March& gatherer);

void MailRallyCalledOff(World& world, const March& rally);  // mails everybody in the rally but its leader
void MailSentOutOfRally(World& world, const March& rally, int64_t member);
void MailTooLateForRally(World& world, const March& rally, int64_t member);

}  // namespace server
