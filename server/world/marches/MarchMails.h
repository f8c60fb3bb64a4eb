#pragma once
#include "server/world/marches/March.h"

// Short mails about what happens to marches, for example that a target was gone. What a fight, scouts or a gathering
// trip have brought is told by a Report instead.
namespace server {

void MailTargetGone(World& world, const March& march);
void MailTurnedAway(World& world, const March& march);
// Mails both the sender and the receiver the list of the delivered goods. Bots tell of their gifts in the chat instead.
void MailDelivery(World& world, const March& transport, const std::vector<int64_t>& goods);
void MailGuardArrived(World& world, const March& guard);  // mails the owner of the city, unless the guard is a bot's
void MailGuardSentHome(World& world, const March& guard);
void MailGuardRecalled(World& world, const March& guard);  // mails the owner of the city that the guard leaves
void MailGarrisonFull(World& world, const March& guard);
void MailScoutsTurnedAway(World& world, const March& scouts);
// If the node is an alliance's building, mails the alliance's leader.
void MailBuildingAttacked(World& world, const MapNode& node);
void MailDepositLost(World& world, const March& gatherer);

void MailRallyCalledOff(World& world, const March& rally);  // mails the members of the rally, but not its leader
void MailSentOutOfRally(World& world, const March& rally, int64_t member);
void MailTooLateForRally(World& world, const March& rally, int64_t member);

}  // namespace server
