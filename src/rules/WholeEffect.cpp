#include "rules/WholeEffect.h"

#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/MarchRules.h"
#include "rules/Prices.h"
#include "rules/TerritoryRules.h"

int WholeEffect(int effect, int bonus) {
    switch (effect) {
        case EffectId::MarchQueue: return MarchRules::MostMarches(bonus);
        case EffectId::MaxRallyPlayerCount: return ServerConfigManager::Instance()->GetAggregationNumber() + bonus;
        case EffectId::BuildFreeSpeedUpAddition: return FreeTime(bonus);
        case EffectId::BeaconLimit: return TerritoryRules::MostBeacons(bonus);
        default: return bonus;
    }
}
