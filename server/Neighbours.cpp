#include "server/Neighbours.h"

#include "gds/AIRandomName.h"
#include "gds/ServerConfig.h"
#include "server/City.h"
#include "server/Power.h"

namespace server {

namespace {

constexpr int kCount = 120;
constexpr int kStrongestShip = 20, kStrongestLevel = 40;
constexpr int kMostSoldiers = 6000, kMostKills = 250'000;

struct Settlement {
    bool isThere = false;
    BOUND_RECORD(Settlement)
};
BIND(Settlement, isThere)

std::vector<std::string> Names(int type) {
    std::vector<std::string> names;
    for (const auto& [id, row] : AIRandomNameManager::Instance()->GetAllDataDict())
        if (row->GetType() == type) names.push_back(row->GetName());
    return names;
}

// From 1 for the strongest down to nearly 0.
double StrengthOf(int place) { return std::pow(0.965, place); }

void Settle(Player neighbour, const std::string& name, double strength) {
    auto& info = neighbour.Get<Msg::PlayerInfo>();
    info.name = name;
    info.level = 1 + static_cast<int>(kStrongestLevel * strength);
    neighbour.Get<Msg::PlayerBaseInfo>().name = name;
    auto& statistics = neighbour.Get<Msg::PlayerTgS2C>();
    statistics.TgKillSoldier = static_cast<int64_t>(kMostKills * strength * strength);
    statistics.TgBattleWin = static_cast<int32_t>(statistics.TgKillSoldier / 700);
    statistics.TgBattleFail = statistics.TgBattleWin / 3;
    const int soldier = ServerConfigManager::Instance()->GetInitialArms()[0];
    neighbour.Get<Msg::SoldierList>().soldiers.Set(soldier, static_cast<int32_t>(kMostSoldiers * strength));
    City(neighbour).SetLevelId(1, 101 + static_cast<int>((kStrongestShip - 1) * strength));
}

}  // namespace

void SettleNeighbours(World& world) {
    if (std::exchange(world.Get<Settlement>(0).isThere, true)) return;
    const auto first = Names(1), last = Names(2);
    for (int place = 0; place < kCount; ++place) {
        // Every pair of names comes once.
        const size_t row = place / first.size(), column = place % first.size();
        Settle({world, world.NewId()}, first[column] + last[(row + column) % last.size()], StrengthOf(place));
    }
}

}  // namespace server
