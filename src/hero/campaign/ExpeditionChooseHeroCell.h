#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A hero who can be sent to a mission, or has been chosen for it.
class ExpeditionChooseHeroCell : public HeroItemBaseInfoShow {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(ExpeditionChooseHeroCell)
    Handle<SceneObject> selectHero;
};
