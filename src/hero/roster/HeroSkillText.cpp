/*
 * Collects the name, texts and icon of a skill from the tables. Of tries the skills for fights
 * first and then the passive ones, so an id found in both is read as a skill for fights. Describe
 * fills in what both kinds of rows share.
 */
#include "hero/roster/HeroSkillText.h"

#include "content/AssetManager.h"
#include "engine/render/Sprite.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr int kWorksByItself = 2;  // a type of the skills for fights

template <class Row>
HeroSkillText Describe(const Row& row, const std::string& description) {
    HeroSkillText text;
    text.name = LocalizationMgr::GetTextForKey(row.GetName());
    text.description = LocalizationMgr::GetTextForKey(description);
    text.icon = AssetManager::Instance()->LoadSpriteFromAtlas(row.GetIcon(), AssetManager::Atlas_Unit);
    return text;
}

}  // namespace

HeroSkillText HeroSkillText::Of(int skillId) {
    if (const auto active = FightSkillManager::Instance()->GetDataByID(skillId)) {
        HeroSkillText text = Describe(*active, active->GetDescLong());
        // A row in this table isn't enough to make a skill active; its type decides.
        text.isActive = active->GetSkillType() != kWorksByItself;
        text.shortDescription = Word(active->GetDesc());
        return text;
    }
    const auto passive = UnactiveSkillManager::Instance()->GetDataByID(skillId);
    if (!passive) return {};
    HeroSkillText text = Describe(*passive, passive->GetDesLong());
    Values amounts;
    // The second number of each effect goes into the short text. Shorter effects are skipped and
    // leave no gap: {7, 20}, {5}, {8, 30} give 20 and 30.
    for (const auto& effect : passive->GetEffect())
        if (effect.size() > 1) amounts.push_back(effect[1]);
    text.shortDescription = Word(passive->GetDes(), amounts);
    return text;
}
