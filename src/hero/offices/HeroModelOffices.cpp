/*
 * Tells whether a hero holds an office, and collects the effects that the skills of a group of
 * heroes contribute.
 */
#include "gds/UnactiveSkill.h"
#include "hero/roster/HeroModel.h"

bool HeroModel::HoldsOffice(int heroId, int officeId) const {
    const auto office = Officials.find(heroId);
    // The map is keyed by hero, so a hero without an office has no entry and the answer is false
    // for every office.
    return office != Officials.end() && office->second->Id == officeId;
}

std::map<int, int> HeroModel::GetGarrisonEffects(const std::vector<int32_t>& heroIds) const {
    std::map<int, int> effects;
    for (const int heroId : heroIds) {
        const Hero hero = GetOwnHeroDataForId(heroId);
        if (!hero) continue;
        for (int slot = 1; slot < static_cast<int>(hero->skills.size()); ++slot) {
            const auto skill = hero->GetUnactiveSkill(slot);
            // Only the first entry of an effect counts; it must hold two numbers, the effect's id
            // and its value.
            if (!skill || skill->GetEffect().empty() || skill->GetEffect()[0].size() < 2) continue;
            // Some skills only work while the hero holds a certain office.
            if (skill->GetNeedOfficial() < 1 || HoldsOffice(heroId, skill->GetNeedOfficial()))
                effects[skill->GetEffect()[0][0]] = skill->GetEffect()[0][1];
        }
    }
    return effects;
}
