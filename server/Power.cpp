#include "server/Power.h"

#include "server/City.h"

namespace server {

std::vector<PowerSource::Count>& PowerSource::All() {
    static std::vector<Count> all;
    return all;
}

void SumPower(Player& player) {
    int64_t sum = 0;
    for (const auto& count : PowerSource::All()) sum += count(player);
    player.Get<Msg::PlayerInfo>().FightPower = sum;
}

static const OnEnter comes(SumPower);
static const OnBuilding builds(SumPower);

static const PowerSource ofBuildings([](Player& player) {
    int64_t sum = 0;
    City city(player);
    for (const auto& building : player.Get<Msg::BuildingList>().buildings) {
        const auto row = BuildingLevelManager::Instance()->GetDataByID(building->buildLevelId);
        // A large building counts once.
        if (row && city.BlocksOf(row->GetType(), building->blockId).front() == building->blockId)
            sum += row->GetPower();
    }
    return sum;
});

}  // namespace server
