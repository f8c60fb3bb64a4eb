#include "hero/roster/CommonHeroItem.h"

#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(CommonHeroItem)
TEMPLATES(CommonHeroItem, "CommonHeroItem")

void CommonHeroItem::InitData(int heroId) {
    if (const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId)) InitHeroData(hero);
}

void CommonHeroItem::InitData2(const Msg::SpyHero& seen) {
    HeroItemBaseInfoShow::InitHeroData(
        {.heroId = seen.Id, .level = seen.Level, .star = seen.Star, .qualityLevel = seen.qualityLevel});
}
