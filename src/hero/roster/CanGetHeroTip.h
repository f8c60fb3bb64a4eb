#pragma once
#include "hero/roster/HeroData.h"

// A hint on the main screen: the shards that have just come are enough for a hero to join, or to gain a star. It slides
// in from the left, stays for a while, and leads to the hero.
class CanGetHeroTip : public Component {
public:
    // Shows the hint, at most once a day for a hero and once for each new star. Otherwise, or if the shards aren't
    // enough, closes an open hint.
    void ShowTip(int heroId);
    void Close();
    void CloseWhenSeen();
    void ShowHeroInfo();
    void OnCreate() override;

private:
    BOUND(CanGetHeroTip)
    float HiddenPlace() const;
    void CloseIfOver();  // closes the hint if the hero has joined or gained the star meanwhile

    Handle<Image> Icon, Quality;
    Handle<Text> desc;
    float restPlace_ = 0;
    Tweener slide_;
    Ref<HeroData> heroData;
};
