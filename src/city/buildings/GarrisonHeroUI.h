#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class DefenseHeroCell;
class LoopScrollRect;
class TitanGarrisonHelp;

// The window with the city's defenders: the heroes on the rampart with their effects, and the soldiers at home.
class GarrisonHeroUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickCombo(Handle<SceneObject> button);
    void GarrisonheroData();  // refreshes the soldiers and the effects; called when the soldiers have changed
    // Called for a tap while the tip of a hero combo is open. Returns the element under the finger whose button the tap
    // presses; nothing if the tap only closes the tip.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(GarrisonHeroUI)
    void RefreshTitan();
    void OnUpdateHeroSelect(const Value& hero);
    void OnSelectTitan();
    void RefreshHeroes();
    void RefreshAddition();
    void RefreshCombo();
    void RefreshSoldiers();

    std::vector<int> HeroEffectList;  // ids of the defending heroes
    std::vector<Handle<DefenseHeroCell>> DefenseHeros;
    Handle<LoopScrollRect> EffectScrollView;
    Handle<SceneObject> Noitem;  // notice that there are no defence effects
    Handle<SceneObject> comboImage, comboEff;
    std::vector<Handle<SceneObject>> li_comboPiece;
    Handle<LoopScrollRect> UnitScrollView;
    Handle<Text> UnitPower, UnitCount;
    Handle<TitanGarrisonHelp> titanGarrrison;
};
