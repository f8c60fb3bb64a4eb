/*
 * Activates the pooled object and lets a timer hand it back after `showTime` seconds.
 */
#include "battle/field/looks/DamageEffect.h"

#include "core/OvrenObjectPool.h"

BIND(DamageEffect, showTime)

void DamageEffect::PlayeEffect() {
    Owner().SetActive(true);
    CallAfter(showTime, &DamageEffect::Recyle);
}

void DamageEffect::Recyle() { OvrenObjectPool::Recycle(this); }
