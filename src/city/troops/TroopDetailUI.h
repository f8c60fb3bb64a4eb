#pragma once
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class TroopTraits;
class TroopPortrait;
namespace engine {
class Text;
}  // namespace engine

// All about a kind of soldiers: its numbers, its skills, and how many the player has.
class TroopDetailUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [kind of soldiers]
    void OnResume() override;
    void DismissTroop();

private:
    BOUND(TroopDetailUI)
    void ShowDismissBtn();

    Handle<TroopPortrait> icon;
    Handle<Text> unitName, level, UnitIntro;
    Handle<TroopTraits> traits;
    Handle<SceneObject> haveCountGo, dismissGo;
    Handle<Text> haveCount;

    TroopModel::Unit army;
};
