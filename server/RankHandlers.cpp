#include "server/City.h"
#include "server/Neighbours.h"

namespace server {

namespace {

enum Ranking { kPower = 1, kKills = 2, kCities = 3 };  // those of alliances are empty until there are some
constexpr int kLongest = 1000;                         // nobody is told a worse place

int64_t ValueOf(World& world, int ranking, int64_t uid) {
    switch (ranking) {
        case kPower: return world.Get<Msg::PlayerInfo>(uid).FightPower;
        case kKills: return world.Get<Msg::PlayerTgS2C>(uid).TgKillSoldier;
        case kCities: return world.Get<Msg::PlayerBaseInfo>(uid).shipLv;
        default: return 0;
    }
}

// All players, the best first.
std::vector<std::pair<int64_t, int64_t>> Order(World& world, int ranking) {
    SettleNeighbours(world);
    std::vector<std::pair<int64_t, int64_t>> order;  // value and uid
    for (const int64_t uid : world.Ids<Msg::PlayerInfo>()) order.emplace_back(ValueOf(world, ranking, uid), uid);
    std::sort(order.begin(), order.end(), [](const auto& a, const auto& b) {
        return std::pair(-a.first, a.second) < std::pair(-b.first, b.second);
    });
    return order;
}

int PlaceOf(World& world, int ranking, int64_t uid) {
    int place = 0;
    for (const auto& entry : Order(world, ranking)) {
        ++place;
        if (entry.second == uid) return place <= kLongest ? place : 0;
    }
    return 0;
}

}  // namespace

static const Handler ranking(RouteName::GetRankC2S, [](Player& player, const Msg::GetRankC2S& request) {
    Msg::RankS2C answer{.rankType = request.rankType};
    if (request.rankType < kPower || request.rankType > kCities) return answer;
    int place = 0;
    for (const auto& [value, uid] : Order(player.world, request.rankType)) {
        ++place;
        if (uid == player.uid) {
            answer.myValue = value;
            answer.myRank = place <= kLongest ? place : 0;
        }
        if (place < request.startRank || place > std::min(request.endRank, kLongest)) continue;
        const auto& info = player.world.Get<Msg::PlayerInfo>(uid);
        answer.ranks.push_back(MakeRef<Msg::RankInfo>(Msg::RankInfo{
            .rank = place, .id = uid, .playerName = info.name, .rankValue = value, .playerHead = info.HeadId}));
    }
    answer.total = place;
    return answer;
});

static const Handler lookAtOther(RouteName::LookOther, [](Player& player, const Msg::LookOther& request) {
    World& world = player.world;
    Require(world.Has<Msg::PlayerInfo>(request.Uid), "ErrorCode_NoSuchThing");
    const auto& info = world.Get<Msg::PlayerInfo>(request.Uid);
    return Msg::OtherPlayerInfo{.Name = info.name,
                                .Level = info.level,
                                .ShipLevel = world.Get<Msg::PlayerBaseInfo>(request.Uid).shipLv,
                                .RankPlayerScore = PlaceOf(world, kPower, request.Uid),
                                .RankPlayerKill = PlaceOf(world, kKills, request.Uid),
                                .Uid = request.Uid,
                                .HeadId = info.HeadId,
                                .Score = info.FightPower,
                                .Tg = MakeRef<Msg::PlayerTgS2C>(world.Get<Msg::PlayerTgS2C>(request.Uid))};
});

}  // namespace server
