#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A hero in the list of guards and candidates for the rampart: a Ref<MarchHeroChooseEntity>.
class DefenseHeroChooseItem : public HeroItemInfoShowWithDuty {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClickHero();
    void Select(bool isSelect);

private:
    BOUND(DefenseHeroChooseItem)
    Handle<SceneObject> selectImage, defense;  // marks for a chosen hero and for a current guard
    int maxSelectNum = 0;
    bool isSelected = false;
};
