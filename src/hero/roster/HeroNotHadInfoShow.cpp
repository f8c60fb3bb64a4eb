#include "hero/roster/HeroNotHadInfoShow.h"

#include "city/scene/BlockButtonModel.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroSkillText.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroNotHadInfoShow, HeroDesc, CombateValue, heroExp, Attributes, Skills, expSlider, CallObj, originObj, CallHero,
     ShowOrigin, ClickSkillInfo)
TEMPLATES(HeroNotHadInfoShow, "HeroNotHad_page")

void HeroNotHadInfoShow::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto hero = parameters[0].As<Ref<HeroData>>();
    mHeroData = HeroModel::SetUnownHeroShow(hero->heroId);
    HeroDesc->SetText(LocalizationMgr::GetTextForKey(hero->gdsHero->GetDesc()));
    CombateValue->SetText(std::to_string(mHeroData->GetCombateValue()));
    for (int type = 0; const auto& text : Attributes)
        text->SetText(std::to_string(mHeroData->GetAttrbuteValueByType(type++)));
    for (size_t slot = 0; slot < Skills.size(); ++slot) {
        const bool hasSkill = slot < mHeroData->skills.size();
        Skills[slot]->Owner().SetActive(hasSkill);
        if (hasSkill) Skills[slot]->SetSprite(HeroSkillText::Of(mHeroData->skills[slot]).icon);
    }
    const int shards = HeroModel::GetShardCount(*hero), need = HeroModel::GetShardNeed(*hero);
    heroExp->SetText(fmt::format("{}/{}", shards, need));
    expSlider->SetValue(static_cast<double>(shards) / std::max(1, need));
    CallObj->SetActive(shards >= need);
    originObj->SetActive(shards < need);
}

// Once he has joined, his other pages open by themselves.
void HeroNotHadInfoShow::CallHero() {
    Model<HeroModel>()->CallHero(mHeroData->heroId, [id = mHeroData->heroId] { HeroInfoController::Welcome(id); });
}

void HeroNotHadInfoShow::ShowOrigin() { BlockButtonModel::OpenOrigionUi({mHeroData->gdsHero->GetHeroFragment()}); }

void HeroNotHadInfoShow::ClickSkillInfo(int slot) {
    const Handle<UIRect> element = Skills.at(slot)->Owner().Rect();
    UIManager::OpenMenuUI(UIName::UI_HeroSkill_tips, {mHeroData->skills.at(slot), element});
}
