#include "server/world/marches/MarchMails.h"

#include "server/alliance/Alliance.h"
#include "server/social/Mail.h"
#include "server/world/map/Homes.h"

namespace server {

namespace {

enum class MarchMail {  // rows of SystemMailNew
    TargetGone = 2101,
    TargetProtected = 2102,
    TargetTaken = 2103,
    RallyTargetGone = 2104,
    GoodsReceived = 2201,
    GoodsRefused = 2202,
    GuardArrived = 2203,
    GoodsDelivered = 2204,
    GuardSentHome = 2302,
    CityMoved = 2303,
    NothingToScout = 2401,
};

void PostMarchMail(World& world, int64_t reader, MarchMail mail, std::vector<std::string> words) {
    Player player(world, reader);
    SendSystemMail(player, static_cast<int>(mail), std::move(words));
}

void MailOfTarget(World& world, const March& march, MarchMail mail) {
    const MapNode& node = march.target;
    const int64_t lord = node.type == MapRules::City ? node.owner : 0;
    PostMarchMail(world, march.owner, mail,
                  {TagOf(world, lord), std::to_string(node.type), std::to_string(node.cid), NameOf(world, lord),
                   std::to_string(node.tile.x), std::to_string(node.tile.y)});
}

void MailOfAlly(World& world, int64_t reader, MarchMail mail, int64_t ally, const std::vector<int64_t>& goods = {}) {
    const MapTile home = HomeOf(world, ally);
    std::vector words{TagOf(world, ally), NameOf(world, ally), std::to_string(home.x), std::to_string(home.y)};
    for (size_t resource = 1; resource < goods.size(); ++resource)
        words.insert(words.end(), {std::to_string(resource), std::to_string(goods[resource])});
    PostMarchMail(world, reader, mail, std::move(words));
}

}  // namespace

void MailTargetGone(World& world, const March& march) {
    if (march.type == Msg::MarchType::Scout) return MailOfTarget(world, march, MarchMail::NothingToScout);
    if (march.isRally) return MailOfTarget(world, march, MarchMail::RallyTargetGone);
    MailOfTarget(world, march, march.target.type == MapRules::City ? MarchMail::CityMoved : MarchMail::TargetGone);
}

void MailTurnedAway(World& world, const March& march) {
    switch (march.type) {
        using enum Msg::MarchType;
        case Battle: return MailOfTarget(world, march, MarchMail::TargetProtected);
        case Collect: return MailOfTarget(world, march, MarchMail::TargetTaken);
        case Transport: return MailOfAlly(world, march.owner, MarchMail::GoodsRefused, march.target.owner);
        default: return MailGuardSentHome(world, march);
    }
}

void MailDelivery(World& world, const March& transport, const std::vector<int64_t>& goods) {
    MailOfAlly(world, transport.target.owner, MarchMail::GoodsReceived, transport.owner, goods);
    MailOfAlly(world, transport.owner, MarchMail::GoodsDelivered, transport.target.owner, goods);
}

void MailGuardArrived(World& world, const March& guard) {
    if (guard.target.type == MapRules::City)
        MailOfAlly(world, guard.target.owner, MarchMail::GuardArrived, guard.owner);
}

void MailGuardSentHome(World& world, const March& guard) { MailOfTarget(world, guard, MarchMail::GuardSentHome); }

}  // namespace server
