#include "city/troops/LanderHeroItem.h"

#include "city/troops/GarageFloatUI.h"
#include "city/troops/LanderModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(LanderHeroItem, ScalTransform, heroIcon, Duty, qualityIcon, name, level, startObjs, ClickBg)

void LanderHeroItem::ChangeData(int index, const Value&) {
    heroId_ = Model<LanderModel>()->GetHeroIdForIndex(index);
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId_);
    for (int place = 0; const auto& star : startObjs) star->SetActive(hero && place++ < hero->star);
    if (!hero) return;
    heroIcon->SetSprite(hero->GetIcon());
    UIManager::SetImageGray(heroIcon, false);
    Duty->SetSprite(hero->GetDutyIcon());
    qualityIcon->SetSprite(hero->GetHeroQulityIcon());
    name->SetText(hero->GetHeroName());
    level->SetText(Word("UI.Level", {hero->level}));
    ScalTransform->SetLocalScale(Vector3(1));
}

void LanderHeroItem::ClickBg() { GarageFloatUI::AskFor(heroId_, this, *ScalTransform); }
