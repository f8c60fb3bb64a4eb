/*
 * Fills a card of the hero list on top of the base portrait, and lets a click open the hero's
 * window or call the hero. ChangeData must run before either click, since both use the mHeroData
 * it stores.
 */
#include "hero/roster/HeroItem.h"

#include "core/OvrenUtils.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(HeroItem, RedTips, CallButtonObj, StarSlider, FragText, ClickHeroInfo, CallHero)

void HeroItem::ChangeData(int index, const Value& item) {
    HeroItemInfoShowWithDuty::ChangeData(index, item);
    const auto heroes = Model<HeroModel>();
    const HeroData& hero = *mHeroData;
    mIndex = heroes->GetHeroIndexFromId(hero);
    RedTips->SetActive(hero.IsHaveHero && heroes->CanGrow(hero));
    const int shards = HeroModel::GetShardCount(hero), need = HeroModel::GetShardNeed(hero);
    const bool canCome = !hero.IsHaveHero && shards >= need;
    CallButtonObj->SetActive(canCome);
    StarSlider->Owner().SetActive(!hero.IsHaveHero && !canCome);
    // The need is 0 if there is no further star, so the divisor is at least 1. With 20 of 50
    // shards, the bar stands at 0.4.
    StarSlider->SetValue(static_cast<double>(shards) / std::max(1, need));
    const std::string way = HeroModel::GetWayToJoin(hero, /*isShort=*/true);
    FragText->SetText(shards > 0 || way.empty() ? OvrenUtils::OutOf(shards, need) : way);
}

void HeroItem::ClickHeroInfo() { UIManager::OpenPopupByName(UIName::UI_HeroInfo, {mHeroData}); }

void HeroItem::CallHero() { HeroInfoController::CallAndWelcome(mHeroData->heroId); }
