/*
 * Fills a hero's cell at once, then StartAnim counts up the gained experience and moves the bar
 * after a delay. The hero's stored experience is taken as already containing the gain, so the
 * bar's start is calculated backwards.
 */
#include "battle/screen/EndBattleHeroItem.h"

#include "gds/HeroLevel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"

BIND(EndBattleHeroItem, heroIcon, rim, level, expPercent, slider, ps, qulitys, stars)
BIND(EndBattleHeroTab, heroItems)

static constexpr float kExpDelay = 2.33f, kCountTime = 1.3f, kBarTime = 1.5f;

bool EndBattleHeroItem::InitData(int heroId, int exp) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    if (!hero) return false;
    addExp = exp;
    exp_ = hero->exp;
    const auto next = HeroLevelManager::Instance()->GetDataByID(hero->level + 1);
    // 0 means that there is no next level; the bar is then full and StartAnim leaves it so.
    needExp_ = next ? next->GetNeedExp() : 0;
    heroIcon->SetSprite(hero->GetIcon());
    rim->SetSprite(hero->GetHeroQulityIcon());
    ShowQualitySteps(qulitys, hero.Get());
    ShowFirst(stars, hero->star);
    level->SetText(std::to_string(hero->level));
    ps->SetActive(false);
    ShowExp(0);
    // With 120 of 200 points and a gain of 50, the bar starts at 0.35 and slides to 0.6. A gain of
    // 150 would start below 0, so it starts empty.
    slider->SetValue(needExp_ > 0 ? std::max(exp_ - addExp, 0) / static_cast<double>(needExp_) : 1);
    CallAfter(kExpDelay, &EndBattleHeroItem::StartAnim);
    return true;
}

void EndBattleHeroItem::StartAnim() {
    Tweener::Count(0, addExp, kCountTime, this, &EndBattleHeroItem::ShowExp);
    if (needExp_ == 0) return;
    ps->SetActive(addExp > exp_);
    Tweener::Slide(slider, exp_ / static_cast<double>(needExp_), kBarTime);
}

void EndBattleHeroItem::ShowExp(double exp) {
    expPercent->SetText(exp < 1 ? "" : fmt::format("+{}", static_cast<int>(exp)));
}
