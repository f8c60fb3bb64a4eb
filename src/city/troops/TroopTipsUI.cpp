#include "city/troops/TroopTipsUI.h"

#include "city/screen/EffectModel.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopTipsUI, skillName, skillType, skillDesc, clickPosition)

static constexpr int kFights = 1;  // SkillType of active skills in the table FightSkill; all others are passive

void TroopTipsUI::InitUIData(const Values& parameters) {
    ShowSkill(parameters[0].As<int>());
    clickPosition->Owner().SetPosition(parameters[1].As<Vector3>());
    PointAt(clickPosition);
}

void TroopTipsUI::ShowSkill(int skillId) {
    const auto show = [this](const auto& skill, bool isActive, const std::string& text) {
        skillName->SetText(Word("UI.NameAndNumber", {Word(skill.GetName()), skill.GetLevel()}));
        skillType->SetText(LocalizationMgr::GetTextForKey(isActive ? "Cambat_Skills" : "Passive_Skills"));
        skillDesc->SetText(text);
    };
    // A soldiers' skill can have a row in both tables under the same id. FightSkill describes the skill in missions,
    // UnactiveSkill its effects on marches.
    const auto passive = UnactiveSkillManager::Instance()->GetDataByID(skillId);
    const Values numbers = passive ? EffectModel::GetSkillNumbers(passive->GetEffect()) : Values();
    if (const auto skill = FightSkillManager::Instance()->GetDataByID(skillId))
        show(*skill, skill->GetSkillType() == kFights, Word(skill->GetDesc(), numbers));
    else if (passive)
        show(*passive, /*isActive=*/false, Word(passive->GetDes(), numbers));
}
