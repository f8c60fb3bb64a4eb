/*
 * Borrows one copy of an effect for each existing place in `parents` and keeps it at the same
 * index in `effects`, so all copies can be switched or returned together.
 */
#include "world/map/effects/TroopModelEffect.h"

#include "world/map/effects/MapEffectManager.h"

BIND(TroopModelEffect, effectName, effectPath, parents)

void TroopModelEffect::ShowEffect() {
    LoadEffect();
    EffectActive(true);
}

void TroopModelEffect::LoadEffect() {
    effects.resize(parents.size());
    for (size_t i = 0; i < parents.size(); ++i) {
        // Places that already have a copy are skipped, so repeated calls borrow nothing twice.
        if (effects[i] || !parents[i]) continue;
        effects[i] = MapEffectManager::Instance()->LoadUnder(parents[i], effectName, effectPath);
    }
}

void TroopModelEffect::EffectActive(bool active) {
    for (const auto& effect : effects)
        if (effect) effect->SetActive(active);
}

void TroopModelEffect::UnloadEffect() {
    for (const auto& effect : std::exchange(effects, {})) MapEffectManager::Instance()->UnLoadMapGameObject(effect);
}
