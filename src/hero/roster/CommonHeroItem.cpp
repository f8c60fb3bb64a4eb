/*
 * Fills a hero's cell from the player's own heroes, from a scout's report or from nothing; the
 * first two go through InitHeroData, which hands the data to the inherited ChangeData and then
 * sets the level text.
 */
#include "hero/roster/CommonHeroItem.h"

#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CommonHeroItem)

void CommonHeroItem::InitData(int heroId) {
    if (const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId)) InitHeroData(hero);
}

void CommonHeroItem::InitData2(const Msg::SpyHero& seen) {
    // The report gives just these four values; the other fields of the message keep their
    // defaults.
    InitHeroData(MakeRef<HeroData>(MakeRef(
        Msg::Hero{.heroId = seen.Id, .level = seen.Level, .star = seen.Star, .qualityLevel = seen.qualityLevel})));
}

void CommonHeroItem::InitHeroData(const Ref<HeroData>& hero) {
    if (!hero) return;
    ChangeData(mIndex, hero);
    UIManager::SetImageGray(heroIcon, false);
    UpdateLev(hero->level);
}

void CommonHeroItem::InitDataWithEmpty() {
    // ChangeData may change whether the cell is active, so the earlier state is put back
    // afterwards.
    const bool isShown = Owner().IsActive();
    ChangeData(mIndex, {});
    Owner().SetActive(isShown);
}

void CommonHeroItem::UpdateLev(int heroLevel) { level->SetText(heroLevel == -1 ? "" : Word("UI.Level", {heroLevel})); }
void CommonHeroItem::UpdateStar(int star) { ShowFirst(startObjs, star); }

void CommonHeroItem::UpdateQuality(int quality, int count) {
    ShowFirst(QulityImages, count);
    // Hidden marks get the picture too.
    for (const auto& mark : QulityImages) mark->SetSprite(HeroModel::GetHeroQulityLevelIcon(quality));
}
