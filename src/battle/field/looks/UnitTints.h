#pragma once
#include "battle/field/units/BaseUnitController.h"

// Marks units with a colour while the player aims a skill, and removes the marks again.
class UnitTints {
public:
    using Look = std::vector<std::string>;  // a colour, and an opacity in per cent

    void SetSkineRenderer(BaseUnitController& unit, const Look& look);
    // Marks the hero who casts the skill. If another hero was marked as the caster, removes that mark.
    void SetMySkineRenderer(BaseUnitController& hero, const Look& look);
    void RestAllMaterial();  // removes the colours of all units except the caster
    void ReSetMySkineRenderer();

private:
    std::vector<Handle<BaseUnitController>> materialsHadChange;
    Handle<BaseUnitController> hero_;
};
