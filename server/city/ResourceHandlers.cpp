#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/EffectPairs.h"
#include "rules/Prices.h"
#include "rules/ResourceRules.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/events/Tasks.h"

namespace server {

namespace {

// Returns the type of resource that the building on this plot produces; 0 if the building is no mine.
int ResourceOn(City& city, int block) {
    const auto row = city.RowOn(block);
    return row ? ResourceRules::ResourceOf(row->GetType()) : 0;
}

int BonusOn(int resource) { return ResourceRules::EffectOf(resource, EffectId::EnergyEffect); }

int HourlyOutput(City& city, const Ovren::GDS::BuildingLevel& row) {
    const int resource = ResourceRules::ResourceOf(row.GetType());
    const int own = EffectIn(row.GetEffect(), ResourceRules::EffectOf(resource, EffectId::EnergyBaseVal));
    return ResourceRules::HourlyOutput(own, city.Effect(BonusOn(resource)) + city.Effect(EffectId::AllProduction));
}

// Adds to each mine what it has produced since the last call, up to the mine's limit.
void Produce(Player& player) {
    City city(player);
    auto& infos = player.Get<Msg::ResourceBuildingInfoList>().infos;
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        if (ResourceOn(city, building->blockId) == 0) continue;
        const auto mine = FindWith(infos, &Msg::ResourceBuildingInfo::blockid, building->blockId);
        if (!mine) {
            infos.push_back(MakeRef(Msg::ResourceBuildingInfo{.blockid = building->blockId,
                                                              .updatetime = static_cast<int32_t>(player.Now())}));
            continue;
        }
        const auto row = city.RowOn(building->blockId);
        const double hours = static_cast<double>(player.Now() - mine->updatetime) / 3600;
        const auto made = static_cast<int64_t>(HourlyOutput(city, *row) * hours);
        if (made < 1) continue;
        const int64_t most = ResourceRules::Capacity(*row, [&](int effect) { return city.Effect(effect); });
        // If the mine holds more than its limit, for example because an effect has ended, the amount stays.
        mine->count = std::max(mine->count, std::min(most, mine->count + made));
        mine->updatetime = static_cast<int32_t>(player.Now());
    }
    std::erase_if(infos, [&](const auto& info) { return ResourceOn(city, info->blockid) == 0; });
}

}  // namespace

int64_t City::AmountInMines(int resourceType) {
    Produce(player_);
    int64_t sum = 0;
    for (const auto& info : player_.Get<Msg::ResourceBuildingInfoList>().infos)
        if (ResourceOn(*this, info->blockid) == resourceType) sum += info->count;
    return sum;
}

static const Mirror<Msg::ResourceInfo> purse([](Player&, Msg::ResourceInfo& first) {
    const auto config = ServerConfigManager::Instance();
    first.money = config->GetInitDiamond();
    for (const int32_t amount : config->GetInitRss()) first.resources.push_back(amount);
});

static const Mirror<Msg::ResourceBuildingInfoList> production;

// Gives each resource a production bonus of 0. The client adds the bonus for all mines only to resources that have a
// bonus of their own. Without this entry, it could show too low a production.
static const EffectSource ofMines([](Player&, EffectSums& sums) {
    for (int resource = 1; resource <= 4; ++resource) sums.Add(BonusOn(resource), 0);
});

static const OnEnter comesBack(Produce);
static const OnEffects changesTheOutput(Produce);
static const OnSwap movesWhatTheyHold([](Player& player, int one, int other) {
    for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos)
        info->blockid = AfterSwap(info->blockid, one, other);
});

static void Add(Player& player, int resource, int64_t amount) {
    auto& held = City(player).Resources().resources;
    held.resize(std::max<size_t>(held.size(), resource + 1));
    Add(held[resource], amount);
}

static const ItemEffect energy({ItemEffectId::Energy},
                               [](Player& player, const ItemUse& use) { Add(player, 2, use.amount); });
static const ItemEffect metal({ItemEffectId::Metal},
                              [](Player& player, const ItemUse& use) { Add(player, 1, use.amount); });
static const ItemEffect velium({ItemEffectId::Adamantium},
                               [](Player& player, const ItemUse& use) { Add(player, 3, use.amount); });
static const ItemEffect aether({ItemEffectId::Psychic},
                               [](Player& player, const ItemUse& use) { Add(player, 4, use.amount); });
static const ItemEffect crystals({ItemEffectId::Diamonds}, [](Player& player, const ItemUse& use) {
    Add(City(player).Resources().money, use.amount);
});

// A skill that gives the player at once what all mines produce in `value` hours.
static const SkillEffect harvest(EffectId::Harvest, [](Player& player, int value, SkillGifts& gifts) {
    City city(player);
    std::map<int, int64_t> sums;
    for (const auto& building : player.Get<Msg::BuildingList>().buildings)
        if (const int resource = ResourceOn(city, building->blockId); resource > 0)
            sums[resource] += int64_t{HourlyOutput(city, *city.RowOn(building->blockId))} * value;
    for (const auto& [resource, amount] : sums) {
        Add(player, resource, amount);
        gifts.Add(SkillGifts::Resource, resource, amount);
    }
});

static const Handler onBuyResource([](Player& player, const Msg::BuyResource& request) {
    Require(request.type >= 1 && request.type <= 4 && request.count > 0, "ErrorCode_NoSuchThing");
    City(player).PayMoney(PriceOfResource(request.count));
    Add(player, request.type, request.count);
});

static const ActionCounter collecting(TaskKindId::Collect);

// Collecting from one mine collects from all mines of the same resource.
static const Handler onGainResource([](Player& player, const Msg::GainResource& request) {
    City city(player);
    const int resource = ResourceOn(city, request.blockid);
    Require(resource > 0, "ErrorCode_NoSuchThing");
    Produce(player);
    auto& held = city.Resources().resources;
    held.resize(std::max<size_t>(held.size(), resource + 1));
    const int64_t before = held[resource];
    for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos) {
        if (ResourceOn(city, info->blockid) != resource) continue;
        Add(held[resource], std::exchange(info->count, 0));
        info->updatetime = static_cast<int32_t>(player.Now());
    }
    collecting.Count(player, held[resource] - before, resource);
});

}  // namespace server
