/*
 * Swaps `whole` for `broken`; while `whole` is inactive, further calls change nothing and return
 * false.
 */
#include "battle/field/looks/BreakingPart.h"

BIND(BreakingPart, health, whole, broken)

bool BreakingPart::Refresh(float healthRatio) {
    if (healthRatio > health || !whole->IsActive()) return false;
    whole->SetActive(false);
    broken->SetActive(true);
    return true;
}
