#include "rules/RecruitRules.h"

#include "gds/Drop.h"
#include "gds/HeroNew.h"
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

std::vector<double> RecruitRules::ChancesOf(const Ovren::GDS::Drop& drop, const std::vector<int>& complete) {
    std::set<std::pair<int, int>> useless;  // kinds and ids
    for (const int hero : complete) {
        const auto row = HeroNewManager::Instance()->GetDataByID(hero);
        useless.emplace(ObjectTypeHero, hero);
        if (row) useless.emplace(ObjectTypeItem, row->GetHeroFragment());
    }
    const auto &kinds = drop.GetDropTypeIds(), &ids = drop.GetDropIds(), &weights = drop.GetDropWeight();
    const size_t count = std::min({kinds.size(), ids.size(), weights.size()});
    std::vector<double> all(weights.begin(), weights.begin() + count), chances = all;
    for (size_t i = 0; i < count; ++i)
        if (useless.contains({kinds[i], ids[i]})) chances[i] = 0;
    if (std::accumulate(chances.begin(), chances.end(), 0.0) <= 0) chances = std::move(all);
    const double whole = std::accumulate(chances.begin(), chances.end(), 0.0);
    for (double& chance : chances) chance = whole > 0 ? chance / whole : 0;
    return chances;
}

bool RecruitRules::BringsHeroes(const Ovren::GDS::Drop& drop, const std::vector<int>& complete) {
    const auto &kinds = drop.GetDropTypeIds(), &ids = drop.GetDropIds();
    for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i)
        if (kinds[i] == ObjectTypeHero && std::ranges::count(complete, ids[i]) == 0) return true;
    return false;
}
