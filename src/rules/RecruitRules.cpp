#include "rules/RecruitRules.h"

#include "gds/Drop.h"
#include "gds/ServerConfig.h"
#include "rules/DropType.h"

int RecruitRules::FirstLevelOf(int heroId) {
    const auto config = ServerConfigManager::Instance();
    int first = 0;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        const int pool = drop->GetDropGroup() / kLevels, level = drop->GetDropGroup() % kLevels;
        if (pool != config->GetGashaponNormalDropGroup() && pool != config->GetGashaponGoldlDropGroup()) continue;
        const auto &kinds = drop->GetDropTypeIds(), &ids = drop->GetDropIds();
        for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i)
            if (kinds[i] == ObjectTypeHero && ids[i] == heroId && (first == 0 || level < first)) first = level;
    }
    return first;
}
