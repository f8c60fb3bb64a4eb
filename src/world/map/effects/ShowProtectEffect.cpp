/*
 * Shows effectGo by a delayed call that starts on enabling; disabling cancels the call and hides
 * the effect again.
 */
#include "world/map/effects/ShowProtectEffect.h"

BIND(ShowProtectEffect, WaitTime, effectGo)

void ShowProtectEffect::OnEnable() { CallAfter(WaitTime, &ShowProtectEffect::ShowProtect); }

void ShowProtectEffect::OnDisable() {
    CancelCall(&ShowProtectEffect::ShowProtect);
    if (effectGo) effectGo->SetActive(false);
}

void ShowProtectEffect::ShowProtect() {
    if (effectGo) effectGo->SetActive(true);
}
