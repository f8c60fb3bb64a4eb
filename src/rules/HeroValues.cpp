/*
 * Calculates a hero's attributes, skills and combat value from the message and the tables, and
 * finds the combo of a team. An attribute is the value for the level plus the effects of star,
 * quality and equipment. CombatValueOf turns the four rounded attributes into power and adds the
 * power of the skills that SkillsOf returns.
 */
#include "rules/HeroValues.h"

#include "gds/FightSkill.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroCombo.h"
#include "gds/HeroNew.h"
#include "gds/HeroStar.h"
#include "gds/ServerConfig.h"
#include "gds/UnactiveSkill.h"
#include "rules/EffectId.h"
#include "rules/EffectPairs.h"

namespace {

using Ovren::GDS::HeroNew;

struct Growth {
    int32_t first, inLevel;  // first: value at level 1; inLevel: growth per level, in hundredths
};

Growth GrowthOf(const HeroNew& row, int attribute) {
    switch (attribute) {
        case HeroValues::Strength: return {row.GetInitStength(), row.GetStengthGrowth()};
        case HeroValues::Agility: return {row.GetInitAgility(), row.GetAgilityGrowth()};
        case HeroValues::Intelligence: return {row.GetInitIntelligence(), row.GetIntelligenceGrowth()};
        default: return {row.GetInitTenacity(), row.GetTenacityGrowth()};
    }
}

}  // namespace

// A quality of 0 counts as 1, both for the row in HeroColour and for unlocking skills.
int32_t HeroValues::QualityOf(const Msg::Hero& hero) { return std::max(1, hero.qualityLevel); }

int32_t HeroValues::AttributeOf(const Msg::Hero& hero, int attribute) {
    const auto row = HeroNewManager::Instance()->GetDataByID(hero.heroId);
    if (!row || attribute < 0 || attribute >= kAttributes) return 0;
    const Growth growth = GrowthOf(*row, attribute);
    // The four effects have consecutive ids in the order of the enum, so Intelligence (2) gives
    // 8003.
    const int effect = EffectId::HeroAttribute + attribute;
    // Calculated in single precision: the result is rounded up, so another precision could change it.
    float value = growth.inLevel / 100.0f * static_cast<float>(hero.level - 1) + static_cast<float>(growth.first);
    const auto add = [&](const auto& source) {
        if (source) value += static_cast<float>(EffectIn(source->GetEffect(), effect));
    };
    add(HeroStarManager::Instance()->GetDataByID(RowOf(hero.heroId, hero.star)));
    add(HeroColourManager::Instance()->GetDataByID(RowOf(hero.heroId, QualityOf(hero))));
    for (const int32_t piece : hero.equipments) add(HeroColourItemManager::Instance()->GetDataByID(piece));
    // Rounds once, after adding every source. Without bonuses, a first value of 20 and a growth of
    // 255 give 20 + 2.55 * 4 = 30.2 at level 5, thus 31.
    return static_cast<int32_t>(std::ceil(value));
}

std::vector<int32_t> HeroValues::SkillsOf(const Msg::Hero& hero) {
    std::vector<int32_t> skills;
    const auto row = HeroNewManager::Instance()->GetDataByID(hero.heroId);
    if (!row) return skills;
    const auto &groups = row->GetHeroSkillGroup(), &qualities = row->GetHeroSkillUnlockColour();
    // The group's number is the id of the skill at star 1, so group 5001 at star 3 yields 5003.
    // Locked slots leave no gap in the result.
    for (size_t slot = 0; slot < std::min(groups.size(), qualities.size()); ++slot)
        if (QualityOf(hero) >= qualities[slot]) skills.push_back(groups[slot] + hero.star - 1);
    return skills;
}

int32_t HeroValues::CombatValueOf(const Msg::Hero& hero) {
    int32_t sum = 0;
    for (int attribute = 0; attribute < kAttributes; ++attribute) sum += AttributeOf(hero, attribute);
    sum *= ServerConfigManager::Instance()->GetHeroAttributeCoefficient();
    const std::vector<int32_t> skills = SkillsOf(hero);
    // The first skill is looked up among the active ones, the others among the passive ones. A
    // passive skill without a row ends the sum, so those after it don't count; a missing active
    // skill doesn't end it.
    for (size_t slot = 0; slot < skills.size(); ++slot) {
        if (slot == 0) {
            const auto active = FightSkillManager::Instance()->GetDataByID(skills[0]);
            if (active) sum += active->GetPower();
        } else if (const auto passive = UnactiveSkillManager::Instance()->GetDataByID(skills[slot])) {
            sum += passive->GetPower();
        } else {
            break;
        }
    }
    return sum;
}

Ref<Ovren::GDS::HeroCombo> HeroValues::ComboOf(const std::vector<int32_t>& heroes) {
    static constexpr size_t kTeam = 3;  // heroes in a team; a combo may list more heroes, and any three of them form it
    if (heroes.size() != kTeam) return nullptr;
    // If several combos fit, the first one in the dictionary's order is returned.
    for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict()) {
        const auto& members = combo->GetHeroList();
        if (std::ranges::all_of(heroes, [&](int hero) { return std::ranges::count(members, hero) > 0; })) return combo;
    }
    return nullptr;
}
