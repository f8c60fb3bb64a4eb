/*
 * Shows the icons of a hero's skills and opens a tip for the one that is tapped. Show stores the
 * skill ids, and ClickSkillInfo finds the tapped skill in them by its index.
 */
#include "hero/roster/skills/HeroSkillIcons.h"

#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "hero/roster/skills/HeroSkillTips.h"

BIND(HeroSkillIcons, Skills, ClickSkillInfo)

void HeroSkillIcons::Show(const HeroData& hero) {
    skillIds_ = hero.gdsHero->GetHeroSkillGroup();
    ShowFirst(Skills, static_cast<int>(skillIds_.size()));
    const auto mask = GetComponentInParents<UIMaskManager>();
    for (int i = 0; i < std::ssize(skillIds_) && i < std::ssize(Skills); ++i) {
        Skills[i]->SetSprite(HeroSkillText::InSlot(i, skillIds_[i]).icon);
        if (mask) mask->AddClickArea(Skills[i]->Owner().Rect());
    }
}

void HeroSkillIcons::ClickSkillInfo(int index) {
    const auto mask = GetComponentInParents<UIMaskManager>();
    // An index past the hero's last skill is ignored. Without a mask above this component, the tip
    // gets no Holes.
    if (index < std::ssize(skillIds_))
        HeroSkillTips::Open(skillIds_[index], Skills.at(index)->Owner().Rect(), mask ? mask->GetClickEvent() : nullptr);
}
