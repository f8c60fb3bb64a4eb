#include "hero/roster/skills/SkillUnlockFullTips.h"

#include "core/AudioManager.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(SkillUnlockFullTips, SkillImage, NameText, DescText)

void SkillUnlockFullTips::CloseUI() { UIManager::CloseAllUi(PrefabsUiInfo.uiType); }

void SkillUnlockFullTips::InitUIData(const Values& parameters) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(parameters[0].As<int>());
    const auto skill = HeroSkillText::OfRow(parameters[1]);
    SkillImage->SetSprite(skill.icon);
    NameText->SetText(Word("UI.LevelAndName", {Word("UI.Level", {hero->star}), skill.name}));
    DescText->SetText(skill.description);
    AudioManager::PlaySfx("Karnvelde_HeroReward");
}
