/*
 * Fills the page of a hero who hasn't joined. InitUIData derives a second HeroData from the hero's
 * id and takes power, attributes and skills from it, while the shards and the way to join come
 * from the hero that was passed in. The handlers of the buttons read the derived hero, so
 * InitUIData has to run before them.
 */
#include "hero/roster/HeroNotHadInfoShow.h"

#include "city/bag/BagModel.h"
#include "city/scene/BlockButtonModel.h"
#include "core/OvrenUtils.h"
#include "gds/HeroLevel.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/skills/HeroSkillText.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(HeroNotHadInfoShow, HeroDesc, CombateValue, heroExp, WayToJoin, Attributes, Skills, expSlider, CallObj, originObj,
     CallHero, ShowOrigion, AttributeSliders, ClickSkillInfo)

void HeroNotHadInfoShow::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto hero = parameters[0].As<Ref<HeroData>>();
    mHeroData = HeroModel::SetUnownHeroShow(hero->heroId);
    HeroDesc->SetText(LocalizationMgr::GetTextForKey(hero->gdsHero->GetDesc()));
    CombateValue->SetText(OvrenUtils::GetStrForNumber(mHeroData->GetCombateValue()));
    const auto& limits = HeroLevelManager::Instance()->GetDataByID(mHeroData->level)->GetAttributeRestriction();
    // Attributes sets the number of rounds. AttributeSliders and `limits` must have at least as
    // many entries, because at() throws otherwise.
    for (int type = 0; type < std::ssize(Attributes); ++type) {
        const double value = HeroModel::GetAttributeValueShow(*mHeroData, type);
        Attributes[type]->SetText(fmt::format("{}", value));
        AttributeSliders.at(type)->SetValue(value / limits.at(type));
    }
    const auto& skills = mHeroData->skills;
    ShowFirst(Skills, static_cast<int>(skills.size()));
    // Stops at the shorter of the two lists, so skills beyond the last icon aren't shown.
    for (int slot = 0; slot < std::ssize(skills) && slot < std::ssize(Skills); ++slot) {
        if (const auto icon = HeroSkillText::InSlot(slot, skills[slot]).icon)
            Skills[slot]->SetSprite(icon);
        else
            LogWarning("{}不存在于表：UnactiveSkill", skills[slot]);
    }
    const int shards = HeroModel::GetShardCount(*hero), need = HeroModel::GetShardNeed(*hero);
    heroExp->SetText(BagModel::GetNeddItemTxt(need, std::to_string(shards)));
    const std::string way = HeroModel::GetWayToJoin(*hero, /*isShort=*/false);
    WayToJoin->SetText(way.empty() || shards >= need ? Word("UI.HeroShards") : way);
    // With 30 of 50 shards the bar stands at 0.6. The lower bound of 1 prevents a division by zero
    // if no shards are needed.
    expSlider->SetValue(static_cast<double>(shards) / std::max(1, need));
    CallObj->SetActive(shards >= need);
    originObj->SetActive(shards < need);
}

// Lets the hero join. After that, the window shows the pages of heroes who have joined.
void HeroNotHadInfoShow::CallHero() { HeroInfoController::CallAndWelcome(mHeroData->heroId); }

void HeroNotHadInfoShow::ShowOrigion() { BlockButtonModel::OpenOrigionUi({mHeroData->gdsHero->GetHeroFragment()}); }

void HeroNotHadInfoShow::ClickSkillInfo(int index) {
    // An icon without a skill behind it ignores the click.
    if (index < std::ssize(mHeroData->skills))
        UIManager::OpenMenuUI(UIName::UI_TrookSkill,
                              {mHeroData->skills.at(index), Skills.at(index)->Owner().Position()});
}
