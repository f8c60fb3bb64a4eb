#include "gds/Army.h"
#include "rules/EffectId.h"
#include "rules/ResourcesType.h"
#include "rules/Shares.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/events/Tasks.h"

// Soldiers eat energy, at home and on marches. They don't touch the amount that the warehouses protect.
namespace server {

namespace {

constexpr int kFood = ResourcesType::Energy;
constexpr int kHour = 3600;
// The table Army gives the energy that a soldier eats in an hour in hundredths of a unit.
constexpr int kMealInTables = 100;

struct Meals {
    int64_t until = 0;  // time until which the soldiers have been fed
    BOUND_RECORD(Meals)
};
BIND(Meals, until)

int NeedInAnHour(Player& player) {
    const auto& army = player.Get<Msg::SoldierList>();
    int64_t need = 0;
    for (const auto* group : {&army.soldiers, &army.marchSoldiers})
        for (const auto& [id, count] : *group)
            if (const auto kind = ArmyManager::Instance()->GetDataByID(id))
                need += int64_t{kind->GetKeepEnergy()} * count;
    const int share = std::max(0, kWholeShare - City(player).Effect(EffectId::ConsumeEnergy));
    return static_cast<int>(std::min<int64_t>(need / kMealInTables * share / kWholeShare, INT32_MAX));
}

}  // namespace

void FeedTroops(Player& player) {
    auto& purse = player.Get<Msg::ResourceInfo>();
    auto& until = player.Get<Meals>().until;
    const int64_t spare = purse.resources.size() > kFood ? purse.resources[kFood] - City(player).SafeAmount(kFood) : 0;
    if (purse.consumeSpeed < 1 || spare < 1) {
        until = player.Now();
        return;
    }
    const int64_t eaten = purse.consumeSpeed * (player.Now() - until) / kHour;
    if (eaten < 1) return;
    purse.resources[kFood] -= std::min(eaten, spare);
    if (!player.IsOnline()) player.Get<FinishedAlone>().eaten += std::min(eaten, spare);
    until += eaten * kHour / purse.consumeSpeed;
}

// Updates the energy that the soldiers eat in an hour, because their number or their need may have changed.
static const OnProgress eat([](Player& player) { City(player).Resources().consumeSpeed = NeedInAnHour(player); });

}  // namespace server
