#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

class HeroData;
class HeroItemBaseInfoShow;
namespace engine {
class Text;
}

// A hero who could go exploring.
class HeroArchaeologyChooseHeroCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    Ref<HeroData> GetHeroData() const;

private:
    BOUND(HeroArchaeologyChooseHeroCellInfo)
    Handle<HeroItemBaseInfoShow> HeroItemShow;
};

// A place in the team. Its index is where its hero stands in the list.
class HeroArchaeologyHeroSelected : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void SetEmety();
    void OnClick() override;
    Ref<HeroData> GetHeroData() const;  // nothing while it is empty

private:
    BOUND(HeroArchaeologyHeroSelected)
    Handle<HeroItemBaseInfoShow> HeroItemShow;
    Handle<SceneObject> emptyGo;
    bool isNotEmpty = false;
};

// Something that is asked of the team, and whether it is met.
class HeroArchaeologyConditionCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroArchaeologyConditionCell)
    Handle<Text> DescText;
    Handle<SceneObject> metGo, unmetGo;
};
