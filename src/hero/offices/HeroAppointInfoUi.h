#pragma once
#include "gds/HeroOfficial.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class AppointAttributeBase;
class BaseItemData;
class HeroData;
class HeroItemBaseInfoShow;
class LoopScrollRect;

// A cell that shows a candidate for an office. A mark shows that the hero already holds an office.
class HeroAppointChooseCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    bool IsCanAppoint() const { return isCanApp; }
    Ref<HeroData> GetHeroData() const;

private:
    BOUND(HeroAppointChooseCellInfo)
    Handle<HeroItemBaseInfoShow> HeroInfoShow;
    bool isCanApp = false;
};

// A hero with the effects that the hero brings to an office.
class AppointHeroPanel : public Component {
public:
    void Show(const Ovren::GDS::HeroOfficial& office, const Ref<HeroData>& hero, const Ref<HeroData>& replaced);

private:
    BOUND(AppointHeroPanel)
    Handle<HeroItemBaseInfoShow> portrait;
    std::vector<Handle<AppointAttributeBase>> attributes, skills;
};

// The window that picks the hero for a seat. Parameters: [the office's Ref<HeroOfficial>, the Ref<HeroData> of the hero
// who sits there now, or nothing].
class HeroAppointInfoUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ShowInfo(Handle<BaseItemData> data);
    void Change();
    void Appoint();
    Handle<BaseItemData> GetCellObject(const Value& heroId) override;

private:
    BOUND(HeroAppointInfoUi)
    void OnAppointed() { CloseImmediate(false); }

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> changePanel;
    Handle<AppointHeroPanel> addPanel, oldPanel, selectPanel;
    std::vector<Handle<SceneObject>> shortage;  // hints that are shown if the player has no hero for the office
    Ref<Ovren::GDS::HeroOfficial> official;
    Ref<HeroData> oldHeroData, herodata;
    Handle<HeroAppointChooseCellInfo> info;
};
