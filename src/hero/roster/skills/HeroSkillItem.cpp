/*
 * Fills a cell with the skill in one of a hero's slots, greyed out while it is locked. ChangeData
 * keeps the slot and the hero, and ShowSkill passes both to the skill's window.
 */
#include "hero/roster/skills/HeroSkillItem.h"

#include "hero/roster/HeroModel.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroSkillItem, itemIcon, itemName, itemDescription, Level, LockObject, ShowSkill)

void HeroSkillItem::ChangeData(int slot, const Value& item) {
    mIndex = slot;
    mHeroData = item.As<Ref<HeroData>>();
    const auto& row = *mHeroData->gdsHero;
    const int unlock = row.GetHeroSkillUnlockColour().at(slot);
    const bool isLocked = mHeroData->qulityLevel < unlock;
    // The ids of a skill's levels follow one another, one for each star. If the first id is 100, 3
    // stars give 102. Heroes with no star get 100 as well, because max keeps the id from falling
    // to 99.
    const auto skill = HeroSkillText::InSlot(slot, row.GetHeroSkillGroup().at(slot) + std::max(1, mHeroData->star) - 1);
    itemIcon->SetSprite(skill.icon);
    UIManager::SetImageGray(itemIcon, isLocked);
    itemName->SetText(skill.name);
    Level->SetText(isLocked ? "" : Word("UI.LevelShort", {mHeroData->star}));
    itemDescription->SetText(
        isLocked ? LocalizationMgr::GetTextForKey("UI.SkillUnlock",
                                                  {HeroModel::GetHeroQualityNameWithLevel(mHeroData->heroId, unlock)})
                 : skill.description);
    LockObject->SetActive(isLocked);
}

void HeroSkillItem::ShowSkill() { UIManager::OpenMenuUI(UIName::UI_Skill_View, {mIndex, mHeroData}); }
