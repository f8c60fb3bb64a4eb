#include "city/troops/TroopTipsUI.h"

#include "city/screen/EffectModel.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/text/LocalizationMgr.h"

BIND(TroopTipsUI, skillName, skillType, skillDesc, clickPosition)

static constexpr int kFights = 1;  // a type of skills, other than those that work by themselves

void TroopTipsUI::InitUIData(const Values& parameters) {
    ShowSkill(parameters[0].As<int>());
    clickPosition->Owner().SetPosition(parameters[1].As<Vector3>());
    PointAt(clickPosition);
}

void TroopTipsUI::ShowSkill(int skillId) {
    const auto show = [this](const auto& skill, bool isActive, const std::string& text) {
        skillName->SetText(fmt::format("{} {}", LocalizationMgr::GetTextForKey(skill.GetName()), skill.GetLevel()));
        skillType->SetText(LocalizationMgr::GetTextForKey(isActive ? "Cambat_Skills" : "Passive_Skills"));
        skillDesc->SetText(text);
    };
    if (const auto skill = FightSkillManager::Instance()->GetDataByID(skillId))
        return show(*skill, skill->GetSkillType() == kFights, LocalizationMgr::GetTextForKey(skill->GetDesc()));
    if (const auto skill = UnactiveSkillManager::Instance()->GetDataByID(skillId))
        show(*skill, /*isActive=*/false, Word(skill->GetDes(), EffectModel::GetEffectTexts(skill->GetEffect())));
}
