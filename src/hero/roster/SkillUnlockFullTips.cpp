/*
 * Shows one skill with its icon, its name and its description, to which the value is added after a
 * space. The skill's id is the first parameter.
 */
#include "hero/roster/SkillUnlockFullTips.h"

#include "core/AudioManager.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "hero/roster/HeroSkillText.h"

BIND(SkillUnlockFullTips, SkillImage, NameText, DescText)
TEMPLATES(SkillUnlockFullTips, "SkillUnlock_fulltips")

void SkillUnlockFullTips::InitUIData(const Values& parameters) {
    const auto skill = HeroSkillText::Of(parameters[0].As<int>());
    SkillImage->SetSprite(skill.icon);
    NameText->SetText(skill.name);
    DescText->SetText(fmt::format("{} {}", skill.description, skill.value));
    AudioManager::PlaySfx("Karnvelde_HeroReward");
}
