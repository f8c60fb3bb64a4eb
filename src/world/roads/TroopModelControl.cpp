#include "world/roads/TroopModelControl.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/render/Camera.h"
#include "world/map/effects/TroopModelEffect.h"

BIND(TroopModelEffectControl, fight, failure, move, speed)
BIND(TroopModelControl, models)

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
    if (!active) return EndFightSound();
    if (!fightSound_)
        fightSound_ = AudioManager::PlayFXSound(
            {.soundName = "map_fight", .soundPath = AssetManager::PVE_Sound_Path, .isLoop = true, .isSilent = true});
}

void TroopModelControl::EndFightSound() {
    if (const auto sound = std::exchange(fightSound_, nullptr)) sound->RecycleSound();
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
    EndFightSound();
    for (const auto& ship : models)
        if (ship) ship->UnLoadEffect();
}

// The camera is too far above the map for a sound with a place. So the fight is heard while it is on the screen.
void TroopModelControl::FollowFight() {
    const auto camera = Camera::Main();
    if (!fightSound_ || !camera) return;
    const Vector3 seen = camera->WorldToViewport(Owner().Position());
    const bool isSeen = seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
    isSeen ? fightSound_->InHighVol() : fightSound_->InLowVol();
}

void TroopModelControl::OnFrame() {
    FollowFight();
    if (!target) return;
    for (const auto& ship : models)
        if (ship) ship->LookAtTarget(*target);
}
