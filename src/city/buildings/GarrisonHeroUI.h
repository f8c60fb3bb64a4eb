#pragma once
#include "ui/windows/BaseUI.h"

class DefenseHeroCell;
class LoopScrollRect;
class Tiptip;
namespace engine {
class Text;
}

// Who defends the city: heroes on the rampart with what they are good for, and the soldiers at home.
class GarrisonHeroUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(GarrisonHeroUI)
    void OnUpdateHeroSelect(const Value& hero);
    void RefreshHeroes();
    void RefreshAddition(const std::vector<int32_t>& heroIds);
    void RefreshCombo(const std::vector<int32_t>& heroIds);
    void RefreshSoldiers();

    std::vector<Handle<DefenseHeroCell>> DefenseHeros;
    std::vector<Handle<Tiptip>> EffectScrollView;
    Handle<SceneObject> Noitem;  // nobody brings anything
    Handle<Text> comboName, comboHint;
    Handle<LoopScrollRect> UnitScrollView;
    Handle<Text> UnitPower, UnitCount;
};
