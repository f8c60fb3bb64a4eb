/*
 * Builds a skill's casting area when its component starts, from the bound angle and radius.
 */
#include "battle/field/Skill.h"

#include "battle/field/units/UnitController.h"

BIND(Skill, targetType, cooldown, cost, rangeAngle, rangeRadius, effectPath, imagePath, projectEffectName,
     isAoeAnimation, AoeList, BuffList, MoveUnit)

void Skill::OnStart() {
    if (!MoveUnit) MoveUnit = GetComponent<UnitController>();
    if (targetType == TARGET_TYPE::SELF) return;
    // An angle of 0 gives a circle, 1 or more a fan.
    if (rangeAngle >= 1)
        _validArea = std::make_unique<FanArea>(rangeRadius, rangeAngle);
    else
        _validArea = std::make_unique<CircleArea>(rangeRadius);
}
