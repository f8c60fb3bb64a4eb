#include "server/player/Power.h"

#include "server/city/City.h"
#include "server/events/Tasks.h"

namespace server {

std::vector<PowerSource>& PowerSource::All() {
    static std::vector<PowerSource> all;
    return all;
}

BIND(HighestPower, ofBuildings, ofTitan)
static const Beginning<HighestPower> soFar([](Player& player, HighestPower& first) {
    const auto& parts = player.Get<Msg::PlayerTgS2C>();
    first = {parts.BuildingPower, parts.TitansPower};
});

void SumPower(Player& player) {
    auto& parts = player.Get<Msg::PlayerTgS2C>();
    for (const auto& source : PowerSource::All()) parts.*source.part = 0;
    for (const auto& source : PowerSource::All())
        player.world.Attempt(&source, player.uid, [&] { parts.*source.part += source.count(player); });
    parts.FightPower = parts.SoldierPower + parts.BuildingPower + parts.TechPower + parts.HeroPower + parts.TitansPower;
    auto& highest = player.Get<HighestPower>();
    highest.ofBuildings = std::max(highest.ofBuildings, parts.BuildingPower);
    highest.ofTitan = std::max(highest.ofTitan, parts.TitansPower);
    player.Get<Msg::PlayerInfo>().FightPower = parts.FightPower;
    player.Get<Msg::PlayerBaseInfo>().fightPower = parts.FightPower;
    RefreshTasks(player);
}

static const OnEnter comes(SumPower);
static const OnEffects builds(SumPower);

static const PowerSource ofBuildings(&Msg::PlayerTgS2C::BuildingPower, [](Player& player) {
    int64_t sum = 0;
    City city(player);
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        const auto row = BuildingLevelManager::Instance()->GetDataByID(building->buildLevelId);
        // If a building covers several plots, the list contains it once for each plot. Its power counts only at the
        // first.
        if (row && city.BlocksOf(row->GetType(), building->blockId).front() == building->blockId)
            sum += row->GetPower();
    }
    return sum;
});

}  // namespace server
