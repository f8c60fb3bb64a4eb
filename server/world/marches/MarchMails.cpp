/*
 * Turns what happens to marches into system mails. Each public function picks a mail id and a
 * reader, and the helpers build the list of words that goes with it. The words are told apart by
 * position, so their order and number must stay as each mail id needs them. Places come mostly
 * from the target stored in the march, which is the target as it was when the march left, so a
 * mail can still name a target that has since gone.
 */
#include "server/world/marches/MarchMails.h"

#include "rules/SystemMailId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/map/Homes.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/Rally.h"

namespace server {

namespace {

void PostMarchMail(World& world, int64_t reader, SystemMailId::Id mail, std::vector<std::string> words) {
    Player player(world, reader);
    SendSystemMail(player, mail, std::move(words));
}

void MailOfNode(World& world, int64_t reader, SystemMailId::Id mail, const MapNode& node) {
    // Only a city's owner is named. For any other node the tag and the name are looked up for
    // player 0, but both words stay in the list, so that the later ones keep their positions.
    const int64_t lord = node.type == MapRules::City ? node.owner : 0;
    PostMarchMail(world, reader, mail,
                  {TagOf(world, lord), std::to_string(node.type), std::to_string(node.cid), NameOf(world, lord),
                   std::to_string(node.tile.x), std::to_string(node.tile.y)});
}

void MailToMembers(World& world, const March& rally, SystemMailId::Id mail) {
    for (const March* member : MembersOf(world, rally)) MailOfNode(world, member->owner, mail, rally.target);
}

void MailOfTarget(World& world, const March& march, SystemMailId::Id mail) {
    MailOfNode(world, march.owner, mail, march.target);
    // The line above has mailed the leader, who owns the rally's march, so only the members are
    // left.
    if (march.isRally) MailToMembers(world, march, mail);
}

void MailOfAlly(World& world, int64_t reader, SystemMailId::Id mail, int64_t ally,
                const std::vector<int64_t>& goods = {}) {
    // This is the ally's present home, not the tile stored in a march.
    const MapTile home = HomeOf(world, ally);
    std::vector words{TagOf(world, ally), NameOf(world, ally), std::to_string(home.x), std::to_string(home.y)};
    // Starts at 1 because index 0 holds diamonds, which the mail leaves out. Goods of {0, 500, 0}
    // add the words 1, 500, 2, 0: a resource with amount 0 is listed too. Without goods, nothing
    // is added.
    for (size_t resource = 1; resource < goods.size(); ++resource)
        words.insert(words.end(), {std::to_string(resource), std::to_string(goods[resource])});
    PostMarchMail(world, reader, mail, std::move(words));
}

}  // namespace

void MailTargetGone(World& world, const March& march) {
    if (march.type == Msg::MarchType::Scout) return MailOfTarget(world, march, SystemMailId::NothingToScout);
    // Must come before the check for a city: a rally against a city that has moved gets the
    // rally's mail, and so do its members.
    if (march.isRally) return MailOfTarget(world, march, SystemMailId::RallyTargetGone);
    MailOfTarget(world, march,
                 march.target.type == MapRules::City ? SystemMailId::CityMoved : SystemMailId::TargetGone);
}

void MailTurnedAway(World& world, const March& march) {
    switch (march.type) {
        using enum Msg::MarchType;
        case Battle: return MailOfTarget(world, march, SystemMailId::TargetProtected);
        case Collect: return MailOfTarget(world, march, SystemMailId::TargetTaken);
        case Transport: return MailOfAlly(world, march.owner, SystemMailId::GoodsRefused, march.target.owner);
        default: return MailGuardSentHome(world, march);
    }
}

void MailDelivery(World& world, const March& transport, const std::vector<int64_t>& goods) {
    // A receiver who has blocked the sender gets no mail, but the sender is still told below.
    if (!HasBlocked(world, transport.target.owner, transport.owner) && !IsNeighbour(world, transport.owner))
        MailOfAlly(world, transport.target.owner, SystemMailId::GoodsReceived, transport.owner, goods);
    MailOfAlly(world, transport.owner, SystemMailId::GoodsDelivered, transport.target.owner, goods);
}

void MailGuardArrived(World& world, const March& guard) {
    if (guard.target.type == MapRules::City && !HasBlocked(world, guard.target.owner, guard.owner) &&
        !IsNeighbour(world, guard.owner))
        MailOfAlly(world, guard.target.owner, SystemMailId::GuardArrived, guard.owner);
}

void MailGuardSentHome(World& world, const March& guard) { MailOfTarget(world, guard, SystemMailId::GuardSentHome); }

void MailGuardRecalled(World& world, const March& guard) {
    if (guard.target.type != MapRules::City) return;
    // The node describes the home of the guard's owner, because the reader needs to know whose
    // guard leaves, not the place of their own city.
    const MapNode home{.tile = HomeOf(world, guard.owner), .type = MapRules::City, .owner = guard.owner};
    MailOfNode(world, guard.target.owner, SystemMailId::GuardRecalled, home);
}

void MailGarrisonFull(World& world, const March& guard) { MailOfTarget(world, guard, SystemMailId::GarrisonFull); }

void MailScoutsTurnedAway(World& world, const March& scouts) {
    MailOfTarget(world, scouts, SystemMailId::ScoutsTurnedAway);
}

void MailBuildingAttacked(World& world, const MapNode& node) {
    if (!MapRules::IsAllianceBuilding(node.type)) return;
    // A holder of 0 means that nobody holds the building, so nobody is mailed.
    if (const int64_t holder = NodeKind::Of(node).HolderOf(world, node))
        MailOfNode(world, holder, SystemMailId::BuildingAttacked, node);
}

void MailDepositLost(World& world, const March& gatherer) {
    const MapNode& deposit = gatherer.target;
    PostMarchMail(world, gatherer.owner, SystemMailId::DepositLost,
                  {std::to_string(deposit.cid), std::to_string(deposit.tile.x), std::to_string(deposit.tile.y),
                   std::to_string(gatherer.Carried())});
}

void MailRallyCalledOff(World& world, const March& rally) { MailToMembers(world, rally, SystemMailId::RallyCalledOff); }

// Takes the player's uid instead of a march, so the mail doesn't depend on whether MembersOf still
// lists that player.
void MailSentOutOfRally(World& world, const March& rally, int64_t member) {
    MailOfNode(world, member, SystemMailId::SentOutOfRally, rally.target);
}

void MailTooLateForRally(World& world, const March& rally, int64_t member) {
    MailOfNode(world, member, SystemMailId::TooLateForRally, rally.target);
}

}  // namespace server
