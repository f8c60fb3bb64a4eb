#include "server/city/City.h"

#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/EffectId.h"
#include "rules/Prices.h"
#include "rules/ResourceRules.h"
#include "rules/Shares.h"
#include "server/city/Troops.h"

namespace server {

// ---- Buildings

Msg::BuildingInfo* City::Find(int block) {
    return FindWith(player_.Get<Msg::BuildingList>().buildings, &Msg::BuildingInfo::blockId, block).Get();
}

City::Row City::RowOn(int block) {
    const Msg::BuildingInfo* building = Find(block);
    return building ? BuildingLevelManager::Instance()->GetDataByID(building->buildLevelId) : nullptr;
}

int City::ShipLevel() {
    const Row ship = RowOn(kShipBlock);
    return ship ? ship->GetLevel() : 0;
}

int City::HighestLevel(int type) {
    const Msg::BuildingInfo* highest = Find(BlockOf(type));
    return highest ? BuildingRules::LevelOf(highest->buildLevelId) : 0;
}

int City::Count(int type) {
    const auto& buildings = player_.Get<Msg::BuildingList>().buildings;
    return static_cast<int>(std::count_if(buildings.begin(), buildings.end(), [type](const auto& building) {
        return BuildingRules::TypeOf(building->buildLevelId) == type;
    }));
}

bool City::IsUnlocked(int type) {
    const auto& types = player_.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
    return std::find(types.begin(), types.end(), type) != types.end();
}

bool City::IsComplete() {
    const auto levels = BuildingLevelManager::Instance();
    if (levels->GetDataByID(BuildingRules::LevelId(BuildType::Ship, ShipLevel() + 1))) return false;
    const auto& jobs = player_.Get<Msg::UpgradeBuildingList>().jobList;
    if (std::ranges::any_of(jobs, [](const auto& job) { return job->blockId > 0; })) return false;
    const auto stock = Resources().resources;
    return std::ranges::none_of(player_.Get<Msg::BuildingList>().buildings, [&](const auto& building) {
        const Row next = building->buildLevelId > 0 ? levels->GetDataByID(building->buildLevelId + 1) : nullptr;
        if (!next) return false;
        const auto& costs = next->GetCostRSS();
        for (size_t type = 1; type < costs.size(); ++type)
            if (costs[type] > (type < stock.size() ? stock[type] : 0)) return false;
        return true;
    });
}

std::vector<int> City::BlocksOf(int type, int block) {
    const auto& large = ServerConfigManager::Instance()->GetSameBuildingType();
    if (std::find(large.begin(), large.end(), type) == large.end()) return {block};
    return BuildingTypeManager::Instance()->GetDataByID(type)->GetBuildPos();
}

int City::BlockOf(int type) {
    int block = 0, highest = 0;
    for (const auto& building : player_.Get<Msg::BuildingList>().buildings)
        if (BuildingRules::TypeOf(building->buildLevelId) == type &&
            BuildingRules::LevelOf(building->buildLevelId) > highest) {
            block = building->blockId;
            highest = BuildingRules::LevelOf(building->buildLevelId);
        }
    return block;
}

void City::RequireIdle(int block, const BlockWork& work) {
    // If the check for `work` fails with an exception, the player's request is refused. Without this check, the new job
    // could replace a running one for which the player has paid. If the check for another kind of work fails, Attempt
    // skips it, so that the player can still use the building.
    bool isBusy = work.isAtWork(player_, block);
    for (const auto& isAtWork : BlockWork::All())
        isAtWork.Attempt(player_.world, player_.uid, [&] { isBusy |= isAtWork(player_, block); });
    Require(!isBusy, "ErrorCode_Busy");
}

void City::SetLevelId(int block, int levelId) {
    const Msg::BuildingInfo* before = Find(block);
    const int type = BuildingRules::TypeOf(levelId != 0 ? levelId : before ? before->buildLevelId : 0);
    ChangeEffects([&] {
        for (const int part : BlocksOf(type, block))
            if (Msg::BuildingInfo* building = Find(part)) building->buildLevelId = levelId;
    });
}

void City::Open(const std::vector<int>& blocks) {
    for (const int block : blocks)
        if (!Find(block))
            player_.Get<Msg::BuildingList>().buildings.push_back(MakeRef(Msg::BuildingInfo{.blockId = block}));
}

// ---- Effects

int City::Effect(int id) { return EntryOf(player_.Get<Msg::EffectList>().effects, id); }

int City::Shorten(int seconds, int effect, int other) { return ::Shorten(seconds, Effect(effect) + Effect(other)); }

void City::SumEffects() {
    EffectSums sums;
    EffectSource::RunAll(player_.world, player_.uid, player_, sums);
    // A client never forgets an effect, so an effect that has ended is sent as 0.
    for (const auto& [id, value] : player_.Get<Msg::EffectList>().effects)
        if (!sums.List().effects.Contains(id)) sums.Add(id, 0);
    player_.Get<Msg::EffectList>() = sums.List();
}

void City::ChangeEffects(const std::function<void()>& change) {
    OnEffects::Run(player_);
    change();
    player_.world.Attempt(player_.uid, [this] { SumEffects(); });
    OnEffects::Run(player_);
}

void ChangeEffectsOf(World& world, std::span<const int64_t> players, const std::function<void()>& change) {
    if (players.empty()) return change();
    Player first(world, players.front());
    City(first).ChangeEffects([&] { ChangeEffectsOf(world, players.subspan(1), change); });
}

int City::FreeTime() { return ::FreeTime(Effect(EffectId::BuildFreeSpeedUpAddition)); }

// ---- Paying

Msg::ResourceInfo& City::Resources() {
    player_.world.Attempt(player_.uid, [this] { FeedTroops(player_); });
    return player_.Get<Msg::ResourceInfo>();
}

int64_t City::SafeAmount(int resourceType) {
    return ResourceRules::SafeAmount(Effect(ResourceRules::EffectOf(resourceType, EffectId::EnergyLimit)),
                                     Effect(EffectId::DepotAddition));
}

void City::PayMoney(int64_t diamonds) {
    Require(Resources().money >= diamonds, "ErrorCode_NoMoney");
    Resources().money -= static_cast<int32_t>(diamonds);
}

void City::Pay(const std::vector<int64_t>& costs) {
    int64_t diamonds = 0;
    auto& held = Resources().resources;
    held.resize(std::max(held.size(), costs.size()));
    for (size_t type = 1; type < costs.size(); ++type) {
        if (costs[type] <= 0) continue;
        diamonds += PriceOfResource(costs[type] - held[type]);
        held[type] = std::max<int64_t>(0, held[type] - costs[type]);
    }
    PayMoney(diamonds);
}

void City::Refund(const std::vector<int64_t>& costs, int percent) {
    auto& held = Resources().resources;
    held.resize(std::max(held.size(), costs.size()));
    for (size_t type = 1; type < costs.size(); ++type)
        Add(held[type], std::max<int64_t>(0, costs[type]) / 100 * percent +
                            std::max<int64_t>(0, costs[type]) % 100 * percent / 100);
}

}  // namespace server
