#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A list cell that shows a hero who guards the rampart or could do so. Its value is a Ref<MarchHeroChooseEntity>.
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
