#include "battle/field/units/RangeSignal.h"

#include "battle/field/units/BaseUnitController.h"
#include "engine/physics/Collider.h"

BIND(RangeSignal, type)

void RangeSignal::OnTriggerEnter(Collider& other) {
    if (const auto enemy = FindEnemy(other))
        type == ATTACK_RANGE_TYPE ? cont->EnterAttackRange(*enemy) : cont->EnterRange(*enemy);
}

void RangeSignal::OnTriggerExit(Collider& other) {
    if (const auto enemy = FindEnemy(other))
        type == ATTACK_RANGE_TYPE ? cont->ExitAttackRange(*enemy) : cont->ExitRange(*enemy);
}

Handle<BaseUnitController> RangeSignal::FindEnemy(const Collider& other) {
    if (!cont) cont = GetComponentInParents<BaseUnitController>();
    const auto unit = other.GetComponent<BaseUnitController>();
    return cont && unit && unit->group != cont->group ? unit : nullptr;
}
