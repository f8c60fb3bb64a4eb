/*
 * Looks up a point of the model by its name; if both lists hold it, the damage point is returned.
 */
#include "battle/field/looks/UnitModelConfig.h"

#include "battle/field/BattleNames.h"

BIND(UnitModelConfig, attackPoint, damagePoint)

Handle<SceneObject> UnitModelConfig::Find(std::string_view name) const {
    for (const auto* points : {&damagePoint, &attackPoint})
        for (const auto& point : *points)
            if (point && BattleNames::IsSame(point->Name(), name)) return point;
    return nullptr;
}
