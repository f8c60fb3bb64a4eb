#pragma once
#include "ui/widgets/BaseItemData.h"

class HeroData;
class HeroItemBaseInfoShow;

// A slot for a hero in the dispatch window. Its index is that of the slot in WorldMarchContainer.
class MarchHero : public BaseItemData {
public:
    void ChangeData(int, const Value&) override {}
    void SetHero(const Ref<HeroData>& heroData);
    void OnClickAdd();
    void OnClickCancle();

    Ref<HeroData> HeroDataInfo;  // the hero in this slot; nothing while the slot is free
    bool IsCanOperate = true;

private:
    BOUND(MarchHero)
    void AddHero();
    void CancleHero();

    Handle<SceneObject> heroGo;
    Handle<HeroItemBaseInfoShow> face;
};
