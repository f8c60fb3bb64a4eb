// The work of bots for their alliances. Once a day, a bot that leads an alliance removes members whom many have
// blocked, promotes members who donate, and places a building of the alliance on the map. In the end, it lets a player
// lead. A player who leads one and stays away is replaced. A bot that begins a rally shares it in the chat. Bots send
// the same requests as human players, so the server checks them by the same rules.
#include "engine/Dice.h"
#include "gds/LeagueBuilding.h"
#include "rules/ChatType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Estate.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/marches/March.h"

namespace server {

namespace {

constexpr int kFirstOrders = 30 * 60;  // seconds after a player has joined
constexpr int kPlacesTried = 30;       // number of places tried for each kind of building

// Sends a request as this bot. Returns whether the rules have allowed it. A refusal doesn't undo what the handler has
// changed before it, so this is only for requests that are checked completely before they change anything.
template <class Request>
bool TryRequest(Player& neighbour, const Request& request) {
    try {
        Handler::Find(Request::Descriptor.name)->answer(neighbour, Msg::ToBytes(request));
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

// Officers can remove others, so no member may have blocked them.
bool IsTrusted(const Alliance& alliance, int64_t uid) {
    return std::ranges::none_of(alliance.Read().members,
                                [&](int64_t other) { return HasBlocked(alliance.Where(), other, uid); });
}

// A player who donates gets the first rank two days after joining, the second after two weeks, and becomes an officer
// after eight weeks.
void PromoteDonors(Player& leader, const Alliance& alliance) {
    constexpr std::array<int64_t, Alliance::kOfficer + 1> kWaits{0, 2 * kDay, 14 * kDay, 56 * kDay};
    AttemptForEach(leader.world, std::vector(alliance.Read().members), [&](Player& member) {
        const auto& membership = member.Read<Membership>();
        const int next = membership.position + 1;
        if (!IsNeighbour(member.world, member.uid) && next <= Alliance::kOfficer &&
            HasDonated(member.world, member.uid) && member.Now() >= membership.joined + kWaits.at(next) &&
            (next < Alliance::kOfficer || IsTrusted(alliance, member.uid)))
            TryRequest(leader, Msg::SetAlliancePosition{.uid = member.uid, .position = next});
    });
}

// After ten weeks, passes the leadership on to the strongest of the players who are officers and donate. Only a leader
// can become king. Players who don't want to lead can make another member the leader, and aren't asked again.
void HandOver(Player& leader, const Alliance& alliance) {
    constexpr int64_t kWait = 70 * kDay;
    World& world = leader.world;
    auto heirs = alliance.Read().members;
    std::erase_if(heirs, [&](int64_t uid) {
        const auto& membership = world.Read<Membership>(uid);
        return IsNeighbour(world, uid) || membership.position != Alliance::kOfficer ||
               membership.hasBeenHandedTheLead || membership.joined + kWait > world.Now() || !HasDonated(world, uid) ||
               !IsTrusted(alliance, uid);
    });
    const auto heir =
        std::ranges::max_element(heirs, {}, [&](int64_t uid) { return world.Read<Msg::PlayerInfo>(uid).FightPower; });
    if (heir == heirs.end() ||
        !TryRequest(leader, Msg::SetAlliancePosition{.uid = *heir, .position = Alliance::kLeader}))
        return;
    world.Get<Membership>(*heir).hasBeenHandedTheLead = true;
    Player next(world, *heir);
    SendSystemMail(next, SystemMailId::Leadership, {NameOf(world, leader.uid), alliance.Read().name});
}

// Removes at most one member a day. Otherwise three players could empty the alliance.
void RemoveBlockedByMany(Player& leader, const Alliance& alliance) {
    bool isDone = false;
    AttemptForEach(leader.world, std::vector(alliance.Read().members), [&](const Player& member) {
        if (!isDone && alliance.IsBlockedByMany(member.uid))
            isDone = TryRequest(leader, Msg::KickOutAlliance{.uid = member.uid});
    });
}

// Places the first building of the table that the alliance can have now, somewhere on its land.
void PlaceBuilding(Player& leader, const Alliance& alliance) {
    std::vector<MapRules::Square> lands;
    for (const Structure& building : Estate(leader.world, alliance.Id()).All())
        if (const auto land = building.Land(); land.left <= land.right) lands.push_back(land);
    if (lands.empty()) return;
    for (const auto& [id, row] : LeagueBuildingManager::Instance()->GetAllDataDict())
        for (int i = 0; i < kPlacesTried; ++i) {
            const MapRules::Square land = Dice::PickFrom(lands);
            const MapTile tile{Dice::Roll(land.left - 2, land.right + 2), Dice::Roll(land.bottom - 2, land.top + 2)};
            if (TryRequest(leader, Msg::SetBuilding{.id = id,
                                                    .point = MakeRef<Msg::WPoint>(tile.Point()),
                                                    .costType = Msg::CostType::AllianceContribution}))
                return;
        }
}

// Returns the bot that founded the alliance and is still there, or 0.
int64_t FounderAmongBots(const Alliance& alliance) {
    const auto& members = alliance.Read().members;
    const auto first = std::ranges::min_element(
        members, {}, [&](int64_t uid) { return alliance.Where().Read<Membership>(uid).joined; });
    return first != members.end() && IsNeighbour(alliance.Where(), *first) ? *first : 0;
}

// If a player who leads an alliance hasn't been in the game for two weeks, passes the leadership on to the player with
// the highest rank among those who have been there lately. No player gets it who has just joined: otherwise strangers
// could look for such alliances and take them over. If there is nobody, the bot that founded the alliance leads it
// again.
void ReplaceLostLeader(World& world, const Alliance& alliance) {
    constexpr int64_t kPatience = 14 * kDay, kLately = 3 * kDay, kBelongs = 7 * kDay;
    const auto isAwayFor = [&](int64_t uid, int64_t time) {
        return !world.online.contains(uid) && LastSeen(world, uid) + time < world.Now();
    };
    const int64_t lost = alliance.Leader();
    if (!isAwayFor(lost, kPatience)) return;
    auto heirs = alliance.Read().members;
    std::erase_if(heirs, [&](int64_t uid) {
        return IsNeighbour(world, uid) || isAwayFor(uid, kLately) ||
               world.Read<Membership>(uid).joined + kBelongs > world.Now();
    });
    const auto highest =
        std::ranges::max_element(heirs, {}, [&](int64_t uid) { return world.Read<Membership>(uid).position; });
    const int64_t heir = highest == heirs.end() ? FounderAmongBots(alliance) : *highest;
    Player leader(world, lost);
    if (heir == 0 || !TryRequest(leader, Msg::SetAlliancePosition{.uid = heir, .position = Alliance::kLeader})) return;
    if (IsNeighbour(world, heir)) leader.Get<Membership>().hasBeenHandedTheLead = false;
    SendSystemMail(leader, SystemMailId::NewLeader, {NameOf(world, heir), alliance.Read().name});
}

const Timer leaderActs("LeaderActs", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    if (!IsNeighbour(world, alliance.Leader())) {
        // Without this, an alliance whose only player stays away would keep this player as its leader.
        if (FounderAmongBots(alliance) != 0) leaderActs.Start(world, id, world.Now() + kDay);
        return ReplaceLostLeader(world, alliance);
    }
    Player leader(world, alliance.Leader());
    RemoveBlockedByMany(leader, alliance);
    PromoteDonors(leader, alliance);
    PlaceBuilding(leader, alliance);
    HandOver(leader, alliance);
    leaderActs.Start(world, id, world.Now() + kDay);
});

const OnMember leaderNotices([](Player& player) {
    leaderActs.StartOnce(player.world, AllianceIdOf(player.world, player.uid), player.Now() + kFirstOrders);
});

const OnSetOut sharesRally([](World& world, const March& march) {
    constexpr int kRallyAgainstBoss = 13;  // id in the table AllianceRally
    const bool isAgainstBoss = march.target.type == MapRules::Boss || march.target.type == MapRules::GroupBoss;
    if (!march.isRally || !isAgainstBoss || !IsNeighbour(world, march.owner)) return;
    const auto call = MakeRef(Msg::MsgContentAllianceRally{.RallyType = kRallyAgainstBoss,
                                                           .MapType = march.target.type,
                                                           .Cid = march.target.cid,
                                                           .MarchId = march.Name(),
                                                           .AttackName = NameOf(world, march.owner),
                                                           .AttackAllianceShortName = TagOf(world, march.owner),
                                                           .X = march.target.tile.x,
                                                           .Y = march.target.tile.y});
    Player captain(world, march.owner);
    TryRequest(captain,
               Msg::SendChat{ChatChannelType::ChatTypeAlliance,
                             MakeRef(Msg::ChatContent{.MsgType = ChatContentType::ChatAssembly, .RallyMsg = call})});
});

const OnSetOut thanksForJoining([](World& world, const March& march) {
    if (march.type != Msg::MarchType::Union || IsNeighbour(world, march.owner)) return;
    // Players say thanks themselves.
    const auto* first = world.Peek<March>(march.captain);
    if (!first || !IsNeighbour(world, first->owner)) return;
    Player player(world, march.owner);
    LetAllyThank(player, first->owner);
});

}  // namespace

}  // namespace server
