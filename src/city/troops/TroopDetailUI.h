#pragma once
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class TroopTraits;
class TroopPortrait;

// The window with the details of a kind of soldiers: attributes, skills, and how many the player has.
class TroopDetailUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the kind of soldiers]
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
