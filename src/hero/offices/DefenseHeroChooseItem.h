#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A hero who could guard the rampart, or does.
class DefenseHeroChooseItem : public HeroItemBaseInfoShow {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(DefenseHeroChooseItem)
    Handle<SceneObject> defense;  // he does
};
