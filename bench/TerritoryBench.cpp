#include <benchmark/benchmark.h>

#include "alliance/territory/map/AllianceTileManager.h"
#include "msg/world.h"
#include "rules/TerritoryRules.h"
#include "tests/support/Playthrough.h"

namespace {

// Fifty alliances with twenty fortresses each, whose lands overlap.
Msg::AllianceMapBuildingList ThousandBuildings() {
    Msg::AllianceMapBuildingList list;
    for (int alliance = 0; alliance < 50; ++alliance) {
        const auto info = list.buildingInfo.emplace_back(MakeRef<Msg::AllianceMapBuildingInfo>());
        info->allianceId = 1000 + alliance;
        for (int i = 0; i < 20; ++i)
            info->buildings.push_back(MakeRef<Msg::AllianceMapBuilding>(Msg::AllianceMapBuilding{
                .point =
                    TerritoryRules::Pack(100 + alliance % 10 * 38 + i % 5 * 8, 100 + alliance / 10 * 40 + i / 5 * 8),
                .createTS = alliance * 20 + i,
                .cid = TerritoryRules::kHeadquarters}));
    }
    return list;
}

void TerritoryOf1000Buildings(benchmark::State& state) {
    Playthrough player;
    player.Start();
    const auto list = ThousandBuildings();
    AllianceTileManager& tiles = *AllianceTileManager::Instance();
    for (auto _ : state) {
        tiles.ReCreateTexture();  // as at a login
        tiles.AllianceTiles(list);
    }
}
BENCHMARK(TerritoryOf1000Buildings)->Unit(benchmark::kMillisecond);

// One building is removed and added again: two changes.
void TerritoryOneBuildingChanges(benchmark::State& state) {
    Playthrough player;
    player.Start();
    const auto list = ThousandBuildings();
    AllianceTileManager& tiles = *AllianceTileManager::Instance();
    tiles.AllianceTiles(list);
    const auto& owner = list.buildingInfo[24];
    const auto& building = owner->buildings[7];
    for (auto _ : state) {
        tiles.UpdateAllianceBuilding(Msg::DeleteAllianceMapBuilding{.point = building->point, .cid = building->cid});
        tiles.UpdateAllianceBuilding(Msg::AddAllianceMapBuilding{.allianceId = owner->allianceId, .build = building});
    }
}
BENCHMARK(TerritoryOneBuildingChanges)->Unit(benchmark::kMillisecond);

}  // namespace
