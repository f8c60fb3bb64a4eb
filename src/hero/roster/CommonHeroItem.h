#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

namespace Msg {
struct SpyHero;
}

// A place for a hero among troops: one of the player's own, one that scouts have seen, or nobody.
class CommonHeroItem : public HeroItemBaseInfoShow {
public:
    void InitData(int heroId);  // his own; stays as it is when the hero has not joined
    void InitHeroData(const Ref<HeroData>& hero) { ChangeData(mIndex, hero); }
    void InitData2(const Msg::SpyHero& seen);
    void InitDataWithEmpty() { ChangeData(mIndex, {}); }

private:
    BOUND(CommonHeroItem)
};
