/*
 * Explains a skill in a tip that points at its icon. A new tip is filled by InitUIData and an open
 * one by UpdateUIDatas, and both use Show to set the texts and the place.
 */
#include "hero/roster/skills/HeroSkillTips.h"

#include "hero/roster/skills/HeroSkillText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroSkillTips, skillName, skillType, skillDesc)

void HeroSkillTips::Open(int skill, const Handle<UIRect>& element, Holes holes) {
    // A tip that is already open keeps the Holes it was opened with; `holes` matters only for a
    // new one.
    if (const auto open = Cast<HeroSkillTips>(UIManager::GetCurrentUI())) return open->UpdateUIDatas(skill, element);
    UIManager::OpenMenuUI(UIName::UI_HeroSkill_tips, {skill, element, holes});
}

void HeroSkillTips::InitUIData(const Values& parameters) {
    clickEvent = parameters[2].Or(Holes());
    Show(parameters[0].As<int>(), parameters[1].As<Handle<UIRect>>());
}

void HeroSkillTips::UpdateUIDatas(int skill, Handle<UIRect> element) {
    PointsAt(element) ? CloseOnlyInCode() : Show(skill, std::move(element));
}

void HeroSkillTips::Show(int skill, Handle<UIRect> element) {
    const auto text = HeroSkillText::Of(skill);
    skillName->SetText(text.name);
    skillType->SetText(LocalizationMgr::GetTextForKey(text.isActive ? "Cambat_Skills" : "Passive_Skills"));
    skillDesc->SetText(text.shortDescription);
    PointAt(std::move(element));
}
