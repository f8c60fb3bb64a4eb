#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A place on the rampart, with the hero who guards it, or with the button that chooses a hero.
class DefenseHeroCell : public HeroItemBaseInfoShow {
public:
    void SetHero(const Ref<HeroData>& hero);  // shows this hero; without a hero, shows that the place is free
    // Sets the function that is called after the player has removed the hero from the rampart.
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
