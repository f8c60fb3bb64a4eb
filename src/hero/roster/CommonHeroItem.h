#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

namespace Msg {
struct SpyHero;
}

// A place for a hero among troops: one of the player's own, one that scouts have seen, or nobody.
class CommonHeroItem : public HeroItemBaseInfoShow {
public:
    void InitData(int heroId);                     // his own; stays as it is when the hero has not joined
    void InitHeroData(const Ref<HeroData>& hero);  // stays as it is for nobody
    void InitData2(const Msg::SpyHero& seen);
    void InitDataWithEmpty();
    void UpdateLev(int heroLevel);  // -1: none is shown
    void UpdateStar(int star);
    void UpdateQuality(int quality, int count);

private:
    BOUND(CommonHeroItem)
};
