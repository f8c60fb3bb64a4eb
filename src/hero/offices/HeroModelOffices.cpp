#include "hero/roster/HeroModel.h"
#include "rules/MapRules.h"
#include "rules/MarchRules.h"

bool HeroModel::HoldsOffice(int heroId, int officeId) const {
    const auto office = Officials.find(heroId);
    return office != Officials.end() && office->second->Id == officeId;
}

std::map<int, int> HeroModel::GetGarrisonEffects(const std::vector<int32_t>& heroIds) const {
    static const int kDefending = MarchRules::ShowTypeOf(Msg::MarchType::YuanSolider, MapRules::City, 0, false);
    MarchRules::Effects effects;
    for (const int heroId : heroIds)
        if (const Hero hero = GetOwnHeroDataForId(heroId))
            MarchRules::AddSkills(effects, hero->GetPassiveSkillIds(), kDefending);
    MarchRules::AddCombo(effects, heroIds, kDefending);
    return {effects.begin(), effects.end()};
}
