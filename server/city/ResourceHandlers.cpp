#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/Prices.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/events/Tasks.h"

namespace server {

namespace {

// The kinds of mines: what they give, and the effects for an hour's output and for the player's bonus on it.
struct Mine {
    int type, resource, output, bonus;
};
constexpr Mine kMines[] = {{20, 2, EffectId::EnergyBaseVal, EffectId::EnergyEffect},
                           {21, 1, EffectId::MetalBaseVal, EffectId::MetalEffect},
                           {22, 3, EffectId::AdamantiumBaseVal, EffectId::AdamantiumEffect},
                           {23, 4, EffectId::PsychicBaseVal, EffectId::PsychicEffect}};

const Mine* MineOn(City& city, int block) {
    const auto row = city.RowOn(block);
    const auto found = std::find_if(std::begin(kMines), std::end(kMines),
                                    [&](const Mine& mine) { return row && row->GetType() == mine.type; });
    return found == std::end(kMines) ? nullptr : found;
}

int ValueOf(const std::vector<std::vector<int32_t>>& effects, int id) {
    for (const auto& effect : effects)
        if (effect.size() > 1 && effect[0] == id) return effect[1];
    return 0;
}

// The last effect that a type shows is what its buildings can hold.
int64_t Capacity(const City::Row& row) {
    const auto& shown = BuildingTypeManager::Instance()->GetDataByID(row->GetType())->GetEffectShow();
    return shown.empty() ? 0 : ValueOf(row->GetEffect(), shown.back());
}

double HourlyOutput(City& city, const Mine& mine, const City::Row& row) {
    const double bonus = (city.Effect(mine.bonus) + city.Effect(EffectId::AllProduction)) / 10000.0;
    return ValueOf(row->GetEffect(), mine.output) * (1 + bonus);
}

// Brings every mine up to the present: what it has made since it was last looked at.
void Produce(Player& player) {
    City city(player);
    auto& infos = player.Get<Msg::ResourceBuildingInfoList>().infos;
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        const Mine* mine = MineOn(city, building->blockId);
        if (!mine) continue;
        auto found = std::find_if(infos.begin(), infos.end(),
                                  [&](const auto& info) { return info->blockid == building->blockId; });
        if (found == infos.end()) {
            infos.push_back(MakeRef<Msg::ResourceBuildingInfo>(Msg::ResourceBuildingInfo{
                .blockid = building->blockId, .updatetime = static_cast<int32_t>(player.Now())}));
            continue;
        }
        const auto row = city.RowOn(building->blockId);
        const double hours = static_cast<double>(player.Now() - (*found)->updatetime) / 3600;
        const auto made = static_cast<int64_t>(HourlyOutput(city, *mine, row) * hours);
        if (made < 1) continue;
        (*found)->count = std::min(Capacity(row), (*found)->count + made);
        (*found)->updatetime = static_cast<int32_t>(player.Now());
    }
    std::erase_if(infos, [&](const auto& info) { return !MineOn(city, info->blockid); });
}

}  // namespace

static const Mirror<Msg::ResourceInfo> purse([](Player&, Msg::ResourceInfo& first) {
    const auto config = ServerConfigManager::Instance();
    first.money = config->GetInitDiamond();
    for (const int32_t amount : config->GetInitRss()) first.resources.push_back(amount);
});

static const Mirror<Msg::ResourceBuildingInfoList> production;

// A bonus for all mines counts only beside the bonus of a resource, so each of these is told, be it 0.
static const EffectSource ofMines([](Player&, EffectSums& sums) {
    for (const Mine& mine : kMines) sums.Add(mine.bonus, 0);
});

static const OnEnter comesBack(Produce);
static const OnBuilding changesTheOutput(Produce);
static const OnSwap movesWhatTheyHold([](Player& player, int one, int other) {
    for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos)
        info->blockid = AfterSwap(info->blockid, one, other);
});

static void Add(Player& player, int resource, int64_t amount) {
    auto& held = City(player).Purse().resources;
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
    Add(City(player).Purse().money, use.amount);
});

// What all mines make in so many hours.
static const SkillEffect harvest(EffectId::Harvest, [](Player& player, int value, SkillGifts& gifts) {
    City city(player);
    std::map<int, double> sums;
    for (const auto& building : player.Get<Msg::BuildingList>().buildings)
        if (const Mine* mine = MineOn(city, building->blockId))
            sums[mine->resource] += HourlyOutput(city, *mine, city.RowOn(building->blockId)) * value;
    for (const auto& [resource, amount] : sums) {
        Add(player, resource, static_cast<int64_t>(amount));
        gifts.Add(SkillGifts::Resource, resource, static_cast<int64_t>(amount));
    }
});

static const Handler onBuyResource(RouteName::BuyResource, [](Player& player, const Msg::BuyResource& request) {
    Require(request.type >= 1 && request.type <= 4 && request.count > 0, "ErrorCode_NoSuchThing");
    City(player).PayMoney(PriceOfResource(request.count));
    Add(player, request.type, request.count);
});

static const Deed collecting(TaskKindId::Collect);

// Who collects from one mine collects from all of its kind.
static const Handler onGainResource(RouteName::GainResource, [](Player& player, const Msg::GainResource& request) {
    City city(player);
    const Mine* mine = MineOn(city, request.blockid);
    Require(mine != nullptr, "ErrorCode_NoSuchThing");
    Produce(player);
    auto& held = city.Purse().resources;
    held.resize(std::max<size_t>(held.size(), mine->resource + 1));
    const int64_t before = held[mine->resource];
    for (const auto& info : player.Get<Msg::ResourceBuildingInfoList>().infos) {
        if (MineOn(city, info->blockid) != mine) continue;
        Add(held[mine->resource], std::exchange(info->count, 0));
        info->updatetime = static_cast<int32_t>(player.Now());
    }
    collecting.Count(player, held[mine->resource] - before, mine->resource);
});

}  // namespace server
