#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A hero who could guard the rampart, or does: a Ref<MarchHeroChooseEntity>.
class DefenseHeroChooseItem : public HeroItemInfoShowWithDuty {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClickHero();
    void Select(bool isSelect);

private:
    BOUND(DefenseHeroChooseItem)
    Handle<SceneObject> selectImage, defense;  // he is chosen; he guards it already
    int maxSelectNum = 0;
    bool isSelected = false;
};
