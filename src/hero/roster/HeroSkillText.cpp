#include "hero/roster/HeroSkillText.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/render/Sprite.h"
#include "gds/Effect.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "ui/text/LocalizationMgr.h"

namespace {

template <class Row>
HeroSkillText Describe(const Row& row, const std::string& description) {
    HeroSkillText text;
    text.name = LocalizationMgr::GetTextForKey(row.GetName());
    text.description = LocalizationMgr::GetTextForKey(description);
    text.icon = AssetManager::Instance()->LoadSpriteFromAtlas(row.GetIcon(), AssetManager::Atlas_Unit);
    return text;
}

std::string ValueOf(const std::vector<std::vector<int32_t>>& effects) {
    if (effects.empty() || effects[0].size() < 2) return "";
    const auto effect = EffectManager::Instance()->GetDataByID(effects[0][0]);
    const auto type = static_cast<EffectDataType>(effect ? effect->GetType() : 0);
    return "+" + OvrenUtils::GetEffectDataForType(effects[0][1], type);
}

}  // namespace

HeroSkillText HeroSkillText::Of(int skillId) {
    if (const auto active = FightSkillManager::Instance()->GetDataByID(skillId)) {
        HeroSkillText text = Describe(*active, active->GetDescLong());
        text.isActive = true;
        text.value = LocalizationMgr::GetTextForKey("UI.SkillPower", {active->GetPower()});
        return text;
    }
    const auto passive = UnactiveSkillManager::Instance()->GetDataByID(skillId);
    if (!passive) return {};
    HeroSkillText text = Describe(*passive, passive->GetDesLong());
    text.value = ValueOf(passive->GetEffect());
    return text;
}
