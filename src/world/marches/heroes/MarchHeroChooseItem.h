#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A hero who is offered for a march.
struct MarchHeroChooseEntity {
    Ref<HeroData> heroData;
    int maxSelectCount = 3;
};

// A cell that shows a hero in the list of MarchHeroChoose. A hero who guards the rampart is removed from there first,
// if the player agrees.
class MarchHeroChooseItem : public HeroItemInfoShowWithDuty {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: Ref<MarchHeroChooseEntity>
    void ShowHeroInfo(const Ref<HeroData>& heroData);
    void Select(bool on);
    void OnClick() override;

private:
    BOUND(MarchHeroChooseItem)
    void AutoChoose(bool isAuto);
    void ReleaseFromGuard();
    void UpdateHeroData();
    void SetSelect();
    void SetHeroStatus();

    // Marks for the selected hero and for a guard of the rampart; may be missing in the template.
    Handle<SceneObject> selectImage, defense;
    Ref<MarchHeroChooseEntity> entity;
    bool isSelected = false;
};
