#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class DefenseHeroCell;
class LoopScrollRect;
class TitanGarrisonHelp;
namespace engine {
class Text;
}

// Who defends the city: heroes on the rampart with what they are good for, and the soldiers at home.
class GarrisonHeroUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickCombo(Handle<SceneObject> button);
    void GarrisonheroData();                          // the soldiers have changed
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;  // for the tips of the combos

private:
    BOUND(GarrisonHeroUI)
    void RefreshTitan();
    void OnUpdateHeroSelect(const Value& hero);
    void OnSelectTitan();
    void RefreshHeroes();
    void RefreshAddition();
    void RefreshCombo();
    void RefreshSoldiers();

    std::vector<int> HeroEffectList;  // the defenders
    std::vector<Handle<DefenseHeroCell>> DefenseHeros;
    Handle<LoopScrollRect> EffectScrollView;
    Handle<SceneObject> Noitem;  // nobody brings anything
    Handle<SceneObject> comboImage, comboEff;
    std::vector<Handle<SceneObject>> li_comboPiece;
    Handle<LoopScrollRect> UnitScrollView;
    Handle<Text> UnitPower, UnitCount;
    Handle<TitanGarrisonHelp> titanGarrrison;
};
