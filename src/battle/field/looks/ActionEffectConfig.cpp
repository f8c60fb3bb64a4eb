/*
 * Two timers in a row: the one from StartPlay leads to PlayEffect, which starts the one that leads
 * to Recycle.
 */
#include "battle/field/looks/ActionEffectConfig.h"

#include "core/OvrenObjectPool.h"

BIND(ActionEffectConfig, showTime)

void ActionEffectConfig::PlayEffect() {
    Owner().SetActive(true);
    CallAfter(showTime, &ActionEffectConfig::Recycle);
}

void ActionEffectConfig::Recycle() { OvrenObjectPool::Recycle(this); }
