#include "battle/field/looks/BreakingPart.h"

BIND(BreakingPart, health, whole, broken)

void BreakingPart::Refresh(float healthRatio) {
    if (healthRatio > health || !whole->IsActive()) return;
    whole->SetActive(false);
    broken->SetActive(true);
}
