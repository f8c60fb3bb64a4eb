#include "rules/RankingKind.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/player/Rankings.h"

namespace server {

namespace {

constexpr int kLongest = 1000;  // number of places that are shown; players and alliances behind them have no place

// Returns the value of a player or an alliance in a ranking.
int64_t ValueOf(World& world, int ranking, int64_t id) {
    switch (ranking) {
        case RankingKind::PlayerPower: return world.Read<Msg::PlayerInfo>(id).FightPower;
        case RankingKind::PlayerKills: return world.Read<Msg::PlayerTgS2C>(id).TgKillSoldier;
        case RankingKind::PlayerCity: return world.Read<Msg::PlayerBaseInfo>(id).shipLv;
        case RankingKind::AlliancePower: return Alliance(world, id).Power();
        case RankingKind::AllianceKills: return Alliance(world, id).Kills();
        case RankingKind::AllianceTerritory: return Estate(world, id).TerritoryCount();
        default: return 0;
    }
}

// Returns the values and ids of all players, or of all alliances if the ranking is about alliances, the best first.
std::vector<std::pair<int64_t, int64_t>> Order(World& world, int ranking) {
    SettleNeighbours(world);
    std::vector<std::pair<int64_t, int64_t>> order;
    const auto ids = RankingKind::IsOfAlliances(ranking) ? world.Ids<AllianceRecord>() : world.Ids<Msg::PlayerInfo>();
    for (const int64_t id : ids) world.Attempt(id, [&] { order.emplace_back(ValueOf(world, ranking, id), id); });
    std::sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
        return std::pair(-a.first, a.second) < std::pair(-b.first, b.second);
    });
    return order;
}

int PlaceOf(World& world, int ranking, int64_t id) {
    int place = 0;
    for (const auto& entry : Order(world, ranking)) {
        ++place;
        if (entry.second == id) return place <= kLongest ? place : 0;
    }
    return 0;
}

Msg::RankS2C Rank(Player& player, int ranking, int first, int last) {
    Msg::RankS2C answer{.rankType = ranking};
    const int64_t own = RankingKind::IsOfAlliances(ranking) ? player.Get<Membership>().alliance : player.uid;
    int place = 0;
    for (const auto& [value, id] : Order(player.world, ranking)) {
        ++place;
        if (id == own) {
            answer.myValue = value;
            answer.myRank = place <= kLongest ? place : 0;
        }
        if (place < first || place > std::min(last, kLongest)) continue;
        Ref<Msg::RankInfo> line;
        player.world.Attempt(
            id, [&, id = id] { line = DescribeRanked(player.world, RankingKind::IsOfAlliances(ranking), id); });
        if (!line) continue;
        line->rank = place;
        line->rankValue = value;
        answer.ranks.push_back(line);
    }
    answer.total = place;
    return answer;
}

}  // namespace

Ref<Msg::RankInfo> DescribeRanked(World& world, bool isAlliance, int64_t id) {
    const int64_t player = isAlliance ? Alliance(world, id).Leader() : id;
    const auto* info = world.Peek<Msg::PlayerInfo>(player);
    const AllianceRecord& alliance = Alliance(world, isAlliance ? id : AllianceIdOf(world, id)).Read();
    return MakeRef(Msg::RankInfo{.id = id,
                                 .playerName = NameOf(world, player),
                                 .allianceShortName = alliance.tag,
                                 .allianceName = alliance.name,
                                 .playerHead = info ? info->HeadId : 0,
                                 .allianceLogo = alliance.flag});
}

static const Handler onGetRankC2S([](Player& player, const Msg::GetRankC2S& request) {
    const bool isCounted =
        (request.rankType >= RankingKind::PlayerPower && request.rankType <= RankingKind::PlayerCity) ||
        (request.rankType >= RankingKind::AlliancePower && request.rankType <= RankingKind::AllianceTerritory);
    return isCounted ? Rank(player, request.rankType, request.startRank, request.endRank)
                     : Msg::RankS2C{.rankType = request.rankType};
});

static const Handler onLookOther([](Player& player, const Msg::LookOther& request) {
    World& world = player.world;
    Require(world.Has<Msg::PlayerInfo>(request.Uid), "ErrorCode_NoSuchThing");
    const auto& info = world.Get<Msg::PlayerInfo>(request.Uid);
    Msg::OtherPlayerInfo other{.Name = info.name,
                               .Level = info.level,
                               .ShipLevel = world.Get<Msg::PlayerBaseInfo>(request.Uid).shipLv,
                               .RankPlayerScore = PlaceOf(world, RankingKind::PlayerPower, request.Uid),
                               .RankPlayerKill = PlaceOf(world, RankingKind::PlayerKills, request.Uid),
                               .Uid = request.Uid,
                               .HeadId = info.HeadId,
                               .Score = info.FightPower,
                               .Tg = MakeRef<Msg::PlayerTgS2C>(world.Get<Msg::PlayerTgS2C>(request.Uid)),
                               .AllianceId = world.Get<Membership>(request.Uid).alliance};
    if (other.AllianceId > 0) {
        const AllianceRecord& record = Alliance(world, other.AllianceId).Get();
        other.AllianceName = record.name;
        other.AllianceShortName = record.tag;
        other.RankAllianceScore = PlaceOf(world, RankingKind::AlliancePower, other.AllianceId);
        other.RankAllianceKill = PlaceOf(world, RankingKind::AllianceKills, other.AllianceId);
    }
    return other;
});

}  // namespace server
