/*
 * Shows a combat skill beside its next level, with either the upgrade part or the reason why the
 * hero can't have that level yet. InitUIData first hides the upgrade part and empties the hint, so
 * each early return leaves only what applies.
 */
#include "hero/roster/skills/HeroSkillSuccessUI.h"

#include "content/AssetManager.h"
#include "gds/FightSkill.h"
#include "hero/roster/HeroData.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroSkillSuccessUI, CurImage, NextImage, heroName, curSkill, nextSkillDesc, upgradeTips, upLevelCost, topLevelObj,
     nextObj, upgradeObj)

static Ref<Sprite> IconOf(const Ovren::GDS::FightSkill& skill) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(skill.GetIcon(), AssetManager::Atlas_SkillIcon);
}

void HeroSkillSuccessUI::InitUIData(const Values& parameters) {
    const auto skill = parameters[0].As<Ref<Ovren::GDS::FightSkill>>();
    heroName->SetText(Word(skill->GetName()));
    curSkill->SetText(Word(skill->GetDesc()));
    CurImage->SetSprite(IconOf(*skill));
    const auto next = FightSkillManager::Instance()->GetDataByID(skill->GetNextId());
    // A next id below 1 marks the last level. If the id is set but the table has no such row, this
    // part and the one for the next level both stay hidden.
    topLevelObj->SetActive(skill->GetNextId() < 1);
    nextObj->SetActive(bool(next));
    upgradeObj->SetActive(false);
    upgradeTips->SetText("");
    if (!next) return;
    nextSkillDesc->SetText(Word(next->GetDesc()));
    NextImage->SetSprite(IconOf(*next));
    // The hero's level is checked first, so its hint wins if several requirements are not met.
    if (parameters[2].As<Ref<HeroData>>()->level < next->GetNeedHeroLevel())
        return upgradeTips->SetText(Word("UI.NeedHeroLevel", {next->GetNeedHeroLevel(), /*heroes=*/1}));
    // Heroes can't earn skill points, so a skill level that costs skill points can't be reached.
    if (next->GetCostSkillPoint() > 0) return upgradeTips->SetText(Word("UI.NoSkillPoint"));
    upgradeObj->SetActive(true);
    upLevelCost->SetText(std::to_string(next->GetCostSkillPoint()));
}
