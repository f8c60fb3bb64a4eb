#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "ui/windows/UIMaskManager.h"

// Widgets that show the heroes of a combo.

// The kind of team for which the player is choosing heroes: for a mission, for a march, or for the rampart.
enum class HeroComboSource : int32_t { pve = 0, pvp = 1, def = 2, none = 3 };

// A cell that shows a hero of a combo that is complete.
class HeroComboForceItem : public HeroItemBaseInfoShow {
public:
    void Init(int heroId);

private:
    BOUND(HeroComboForceItem)
};

// A hero's name with a button that adds the hero to the team. The button only appears if the hero is available.
class HeroComboSingleItem : public UISounds {
public:
    void Init(int id, HeroComboSource team, Delegate<void()> gone);
    void OnClickGo();

private:
    BOUND(HeroComboSingleItem)
    Handle<Text> label_name;
    Handle<HeroItemBaseInfoShow> face;  // the hero's portrait; may be missing in the template, like `btn_go`
    Handle<SceneObject> btn_go;
    int heroId = 0;
    HeroComboSource source = HeroComboSource::none;
    Delegate<void()> cb;
};

// Shows the heroes of a combo in these rows.
void ShowComboHeroes(const std::vector<Handle<HeroComboSingleItem>>& rows, const std::vector<int32_t>& heroIds,
                     HeroComboSource source, const Delegate<void()>& gone);

// A hero's portrait with marks for a hero who is already in the team or busy elsewhere. A tap shows the name.
class HeroComboGroupHead : public Component {
public:
    void Init(int heroId, HeroComboSource source);
    void OnClick();
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(HeroComboGroupHead)
    Handle<Image> icon_head, icon_bg;
    Handle<SceneObject> icon_busy, icon_comp;
    Ref<Ovren::GDS::HeroNew> protoHero;
};
