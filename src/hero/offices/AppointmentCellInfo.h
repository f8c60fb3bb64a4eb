#pragma once
#include "gds/HeroOfficial.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "ui/widgets/BaseItemData.h"

class HeroData;
class LoopScrollRect;

// A cell that shows a seat of an office: taken, free, or not open yet.
class AppointmentCellHeroInfo : public HeroItemBaseInfoShow {
public:
    void InitData(int index, const Ref<HeroData>& hero, Action action, Ref<Ovren::GDS::HeroOfficial> heroOfficial);
    void SetEmety();
    void SetEmetyAction(Action action) { emetyAction = std::move(action); }
    void SetLocked(int level);

    void UnlockTips();
    void Add() { emetyAction(mHeroData); }
    void Change() { haveAction(mHeroData); }
    void Cancle();

private:
    BOUND(AppointmentCellHeroInfo)
    void ShowPanel(const Handle<SceneObject>& shown);

    Handle<SceneObject> seatedGo, emptyGo, lockedGo;
    Handle<Text> UnlockText;
    Ref<Ovren::GDS::HeroOfficial> heroOfficialData;
    int lockLevel = 0;
    Action emetyAction, haveAction;
};

// A list cell that shows an office with its seats and effects. Its value is a Ref<Ovren::GDS::HeroOfficial>.
class AppointmentCellInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ScrollCellIndex(int) override { RefreshData(); }
    // Returns the level of the main ship that unlocks the seat with this index; 999 means never. `ints`: the number of
    // unlocked seats at each level, from level 1.
    static int GetUnlockLevel(int heroIndex, const std::vector<int32_t>& ints);

private:
    BOUND(AppointmentCellInfo)
    void RefreshData();
    // Opens the window that picks a hero for a seat of this office. `seated`: the hero who will be replaced; nothing
    // for a free seat.
    void ChangeHero(Ref<HeroData> seated);

    Handle<Text> OfficeName, OfficeDesc, EffectText;
    Handle<SceneObject> LockObj;  // shown if the office has no hero
    Handle<LoopScrollRect> LoopScroll;
    std::vector<Handle<AppointmentCellHeroInfo>> HeroInfos;
    Ref<Ovren::GDS::HeroOfficial> heroOfficial;
};
