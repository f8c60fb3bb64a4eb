#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

namespace engine {
class Button;
}

// A place on the rampart, with the hero who guards it, or with the button that chooses a hero.
class DefenseHeroCell : public HeroItemBaseInfoShow {
public:
    void SetHero(const Ref<HeroData>& hero);  // without a hero, the place is free
    // `cb` is called after the hero has been removed.
    void SetCanelCB(Delegate<void()> cb) { onClickCanel = std::move(cb); }
    void OnClickAdd();
    void OnClickCancle();  // removes the hero from the rampart

private:
    BOUND(DefenseHeroCell)
    void OnHeroGone();

    Delegate<void()> onClickCanel;
    Handle<SceneObject> heroObj;
    Handle<Button> addBtn;
};
