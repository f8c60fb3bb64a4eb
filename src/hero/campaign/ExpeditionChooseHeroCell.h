#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A cell that shows a hero who can be sent to a mission, or has been chosen for it.
class ExpeditionChooseHeroCell : public HeroItemInfoShowWithDuty {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickHero() { OnClick(); }
    void SetDisplaySelectIcon(bool isShow) { selectHero->SetActive(isShow); }

    void OnCreate() override;

private:
    BOUND(ExpeditionChooseHeroCell)
    void ShowSelectIcon(const Value& heroId);
    void UnSelectHero(const Value& heroId);

    Handle<SceneObject> selectHero;
    std::vector<Handle<SceneObject>> RareTipShows;
};

// A slot of the team for a mission, with its hero if it is taken.
class ExpeditionChooseHeroItem : public HeroItemInfoShowWithDuty {
public:
    void InitData(const Ref<HeroData>& heroData);
    void ShowNoHeroIcon();
    void ClickSelectHero();  // removes the hero from the team
    int GetHeroId() const { return mHeroData ? mHeroData->heroId : 0; }
    bool IsSelectHero() const { return bool(mHeroData); }

private:
    BOUND(ExpeditionChooseHeroItem)
    Handle<SceneObject> noHero, qulityGo;
    std::vector<Handle<SceneObject>> RareTipShows;
};
