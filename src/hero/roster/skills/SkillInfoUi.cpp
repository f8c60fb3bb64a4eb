/*
 * Shows a hero's skill at its present level and lists its levels up to the highest star.
 * InitUIData derives the id of each level from the first id in the slot and reads the texts
 * through HeroSkillText.
 */
#include "hero/roster/skills/SkillInfoUi.h"

#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(SkillInfoUi, itemIcon, itemName, itemLevel, itemDescription, LockObject, Scroll)

void SkillInfoUi::InitUIData(const Values& parameters) {
    const auto hero = parameters[1].As<Ref<HeroData>>();
    const int slot = parameters[0].As<int>(), first = hero->gdsHero->GetHeroSkillGroup().at(slot);
    // A hero without stars gets the first level, because max keeps the id from falling below
    // `first`.
    const auto skill = HeroSkillText::InSlot(slot, first + std::max(1, hero->star) - 1);
    itemIcon->SetSprite(skill.icon);
    itemName->SetText(skill.name);
    itemLevel->SetText(Word("UI.Level", {hero->star}));
    const int unlock = hero->gdsHero->GetHeroSkillUnlockColour().at(slot);
    LockObject->SetActive(hero->qulityLevel < unlock);
    itemDescription->SetText(
        hero->qulityLevel < unlock
            ? Word("UI.SkillUnlock", {HeroModel::GetHeroQualityNameWithLevel(hero->heroId, unlock)})
            : skill.shortDescription);

    std::vector<HeroSkillInfo> levels;
    for (int star = 1; star <= ServerConfigManager::Instance()->GetHeroStarMax(); ++star) {
        const auto level = HeroSkillText::InSlot(slot, first + star - 1);
        // A level without a row has no icon and is left out. If the hero has no star, no level is
        // marked as the current one.
        if (level.icon) levels.push_back({star, level.shortDescription, star == hero->star});
    }
    FillCells(Scroll, levels);
}
