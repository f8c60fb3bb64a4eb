#include "world/marches/heroes/MarchHeroChooseDetail.h"

#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/FightSkill.h"
#include "gds/UnactiveSkill.h"
#include "hero/roster/HeroData.h"
#include "net/ModelManager.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIManager.h"
#include "world/marches/heroes/MarchHeroChooseItem.h"

BIND(MarchSelectHeroSkillItem, itemIcon, lockGo)
BIND(MarchHeroChooseDetail, item, nameText, powerText, heroCareer, heroRace, heroStength, heroAgility, heroIntelligence,
     heroTenacity, heroAttribute, skillItems, OnSelectSkill, OnClickHeroDetail, OnClickAttribute)

void MarchSelectHeroSkillItem::ChangeData(int index, const Value& item) {
    const auto hero = item.As<Ref<HeroData>>();
    const auto show = [this](const auto& skill) {
        skillId_ = skill ? skill->GetID() : 0;
        Owner().SetActive(skill != nullptr);
        if (skill)
            itemIcon->SetSprite(
                AssetManager::Instance()->LoadSpriteFromAtlas(skill->GetIcon(), AssetManager::Atlas_Unit));
    };
    index == 0 ? show(hero->GetFightSkill(0, true)) : show(hero->GetUnactiveSkill(index, true));
    if (skillId_ == 0) return;
    const auto& unlocks = hero->gdsHero->GetHeroSkillUnlockColour();
    lockGo->SetActive(index < std::ssize(unlocks) && hero->qulityLevel < unlocks[index]);
}

void MarchHeroChooseDetail::SelectHero(const Ref<HeroData>& heroData) {
    HeroDataInfo = heroData;
    item->ShowHeroInfo(heroData);
    nameText->SetText(heroData->GetHeroNameWithQuality());
    powerText->SetText(OvrenUtils::GetStrForNumber(heroData->GetCombateValue()));
    heroCareer->SetValue(heroData->GetDutyName(), heroData->GetDutyIcon());
    heroRace->SetValue(heroData->GetTroopTypeName(), heroData->GetTroopTypeIcon());
    for (int type = 0; const auto& attribute : {heroStength, heroAgility, heroIntelligence, heroTenacity})
        attribute->SetValue2(std::to_string(heroData->GetAttrbuteValueByType(type++)));
    for (int index = 0; const auto& skill : skillItems) skill->SetItem(index++, heroData);
}

void MarchHeroChooseDetail::OnSelectSkill(int index) {
    const auto& skill = skillItems.at(index);
    if (skill->GetSkillId() != 0)
        UIManager::OpenMenuUI(UIName::UI_TrookSkill, {skill->GetSkillId(), skill->Owner().Position()});
}

void MarchHeroChooseDetail::OnClickHeroDetail() {
    EffectModel::Effects sums;
    for (int slot = 1; slot < std::ssize(HeroDataInfo->skills); ++slot) {
        const auto skill = HeroDataInfo->GetUnactiveSkill(slot);
        if (!skill) continue;
        for (const auto& effect : skill->GetEffect())
            if (effect.size() > 1 && effect[0] > 0)
                sums.Set(effect[0], (sums.Contains(effect[0]) ? sums[effect[0]] : 0) + effect[1]);
    }
    Model<EffectModel>()->ShowTroopStatisti(sums);
}

void MarchHeroChooseDetail::OnClickAttribute() { heroAttribute->InitUIData({}); }

void MarchHeroChooseDetail::OnPointerClick(const PointerEvent& event) {
    if (event.target && !event.target->IsInside(heroAttribute->Owner())) heroAttribute->Hide();
}
