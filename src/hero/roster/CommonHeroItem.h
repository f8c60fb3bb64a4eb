#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A place for a hero in a list of troops. It shows the player's own hero, a hero in a scout's report, or nothing.
class CommonHeroItem : public HeroItemBaseInfoShow {
public:
    void InitData(int heroId);  // shows the player's own hero; changes nothing if the hero hasn't joined
    void InitHeroData(const Ref<HeroData>& hero);  // shows this hero; changes nothing without a hero
    void InitData2(const Msg::SpyHero& seen);
    void InitDataWithEmpty();
    void UpdateLev(int heroLevel);  // shows this level; -1 shows none
    void UpdateStar(int star);
    void UpdateQuality(int quality, int count);

private:
    BOUND(CommonHeroItem)
};
