#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

class HeroData;
class HeroItemBaseInfoShow;

// A cell that shows a hero who can be chosen for an exploration.
class HeroArchaeologyChooseHeroCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    Ref<HeroData> GetHeroData() const;

private:
    BOUND(HeroArchaeologyChooseHeroCellInfo)
    Handle<HeroItemBaseInfoShow> HeroItemShow;
};

// A slot in the team of an exploration. Its index is the hero's position in the list of candidates.
class HeroArchaeologyHeroSelected : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void SetEmety();
    void OnClick() override;
    Ref<HeroData> GetHeroData() const;  // returns the hero in this slot; nothing if it is empty

private:
    BOUND(HeroArchaeologyHeroSelected)
    Handle<HeroItemBaseInfoShow> HeroItemShow;
    Handle<SceneObject> emptyGo;
    bool isNotEmpty = false;
};

// A cell that shows a condition for the team of an exploration, with a mark that shows whether the team meets it.
class HeroArchaeologyConditionCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroArchaeologyConditionCell)
    Handle<Text> DescText;
    Handle<SceneObject> metGo, unmetGo;
};
