#include "world/roads/TroopModelControl.h"

#include "core/PlaceSound.h"
#include "world/map/effects/TroopModelEffect.h"

BIND(TroopModelEffectControl, fight, failure, move, speed)
BIND(TroopModelControl, models, sound)

// ---- A single ship ----

void TroopModelEffectControl::EffectControl(bool active, const Handle<TroopModelEffect>& effect) {
    if (effect) active ? effect->ShowEffect() : effect->HideEffect();
}

void TroopModelEffectControl::ReloadMoveEffect(const std::string& effectName, const std::string& path) {
    if (!move || move->effectName == effectName) return;
    move->UnloadEffect();
    move->effectName = effectName;
    move->effectPath = path;
}

void TroopModelEffectControl::LookAtTarget(const SceneObject& target) {
    if (fight) fight->Owner().LookAt(target.Position());
}

void TroopModelEffectControl::UnLoadEffect() {
    for (const auto& effect : {fight, failure, move, speed})
        if (effect) effect->UnloadEffect();
}

// ---- All ships of the troop ----

void TroopModelControl::ShowModels(const std::vector<int32_t>& quantity) {
    for (int i = 0; i < std::ssize(models); ++i)
        if (models[i]) models[i]->Owner().SetActive(std::ranges::count(quantity, i) > 0);
}

void TroopModelControl::SwitchOnShownShips(void (TroopModelEffectControl::*show)(bool), bool active) {
    for (const auto& ship : models)
        if (ship && ship->Owner().IsActive()) ((*ship).*show)(active);
}

void TroopModelControl::ShowFightEffect(bool active) {
    SwitchOnShownShips(&TroopModelEffectControl::ShowFightEffect, active);
    sound->sound = active ? "map_fight" : "map_march";
}

void TroopModelControl::ShowFailureEffect(bool active) {
    SwitchOnShownShips(&TroopModelEffectControl::ShowFailureEffect, active);
}

void TroopModelControl::ShowSpeedEffect(bool active) {
    SwitchOnShownShips(&TroopModelEffectControl::ShowSpeedEffect, active);
}

void TroopModelControl::ShowMoveEffect(const std::string& effectName) {
    for (const auto& ship : models) {
        if (!ship) continue;
        const bool isShown = ship->Owner().IsActive();
        if (isShown) ship->ReloadMoveEffect(effectName, "");
        ship->ShowMoveEffect(isShown);
    }
}

void TroopModelControl::UnLoadEffect() {
    for (const auto& ship : models)
        if (ship) ship->UnLoadEffect();
}

void TroopModelControl::OnFrame() {
    if (!target) return;
    for (const auto& ship : models)
        if (ship) ship->LookAtTarget(*target);
}
