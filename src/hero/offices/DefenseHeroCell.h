#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

namespace engine {
class Button;
}

// A place on the rampart: the hero who guards it, or the button that looks for one.
class DefenseHeroCell : public HeroItemBaseInfoShow {
public:
    void SetHero(const Ref<HeroData>& hero);                                // nothing: the place is free
    void SetCanelCB(Delegate<void()> cb) { onClickCanel = std::move(cb); }  // called after the hero has been removed
    void OnClickAdd();
    void OnClickCancle();  // removes the hero from the rampart

private:
    BOUND(DefenseHeroCell)
    void OnHeroGone();

    Delegate<void()> onClickCanel;
    Handle<SceneObject> heroObj;
    Handle<Button> addBtn;
};
