#include "world/map/effects/ShowProtectEffect.h"

BIND(ShowProtectEffect, WaitTime, effectGo)

void ShowProtectEffect::ShowProtect() {
    if (effectGo) effectGo->SetActive(true);
}
