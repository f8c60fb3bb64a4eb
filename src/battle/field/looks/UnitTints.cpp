/*
 * Colours units through their fresnel material and remembers the caster apart from the others, so
 * that either mark can be removed while the other stays.
 */
#include "battle/field/looks/UnitTints.h"

#include "core/OvrenUtils.h"

static void SetColor(BaseUnitController& unit, const UnitTints::Look& look) {
    // The second entry is in per cent, so "50" becomes 0.5; `at` throws if an entry is absent.
    unit.ShowFresnelMat(OvrenUtils::HexToColor(look.at(0)), std::strtof(look.at(1).c_str(), nullptr) / 100);
}

void UnitTints::SetSkineRenderer(BaseUnitController& unit, const Look& look) {
    SetColor(unit, look);
    materialsHadChange.push_back(&unit);
}

void UnitTints::SetMySkineRenderer(BaseUnitController& hero, const Look& look) {
    if (hero_.Get() != &hero) ReSetMySkineRenderer();
    SetColor(hero, look);
    hero_ = &hero;
}

void UnitTints::RestAllMaterial() {
    for (const auto& unit : std::exchange(materialsHadChange, {}))
        if (unit) unit->RemoveFresnelMat();
}

void UnitTints::ReSetMySkineRenderer() {
    if (const auto hero = std::exchange(hero_, nullptr)) hero->RemoveFresnelMat();
}
