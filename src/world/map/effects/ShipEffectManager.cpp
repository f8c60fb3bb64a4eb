/*
 * Compares a city's states with the table kShipStates, shows the effect of each row that matches
 * and removes the others. ShipEffectManager keeps one ShipOpenEffect per type, which borrows its
 * opening and lasting models from MapEffectManager. Init has to come first, because the models are
 * placed below its city.
 */
#include "world/map/effects/ShipEffectManager.h"

#include "content/AssetManager.h"
#include "rules/MapRules.h"

namespace {

struct ShipState {
    int32_t number;  // the state of a city that has this effect, a value of MapRules::State
    EffectModelType effect;
    const char* folder;
    float height;
};
constexpr ShipState kShipStates[] = {
    {MapRules::Burning, EffectModelType::EffectType_2, AssetManager::Art_ModelEffect_Path, 9},
    {MapRules::Shielded, EffectModelType::EffectType_1, AssetManager::Art_ModelEffect_Path, 7},
    {MapRules::Veiled, EffectModelType::EffectType_3, AssetManager::Art_ModelEffect_Path, 7},
    {MapRules::StoresHidden, EffectModelType::EffectType_4, AssetManager::ActiveSkill_Effect_Path, 7},
    {MapRules::Disturbed, EffectModelType::EffectType_5, AssetManager::ActiveSkill_Effect_Path, 0},
};

}  // namespace

void ShipOpenEffect::ShowEffect(EffectModelType type, const Handle<SceneObject>& parent, Vector3 position,
                                bool isFirstShow) {
    MapEffectManager& pool = *MapEffectManager::Instance();
    const std::string effectName = MapEffectManager::GetEffectByType(type);
    // The opening plays only if neither model is there. With isFirstShow set each time, the first
    // call shows the opening, the second replaces it with the lasting model, and later calls renew
    // that. Without an "_open" template the lasting model appears at once.
    if (isFirstShow && !effectGo && !effectOpenGo) {
        effectOpenGo = pool.LoadUnder(parent, effectName + "_open", assetPath, position);
        if (effectOpenGo) return;
    }
    UnLoadEffect();
    effectGo = pool.LoadUnder(parent, effectName, assetPath, position);
}

void ShipOpenEffect::UnLoadEffect() {
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(effectGo, nullptr));
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(effectOpenGo, nullptr));
}

void ShipEffectManager::ShowEffect(const std::vector<int32_t>& states, bool isUpdate) {
    // Going through the table instead of `states` means that unknown numbers are ignored and
    // repeated ones show their effect once.
    for (const ShipState& state : kShipStates) {
        if (std::ranges::find(states, state.number) != states.end())
            ShowEffect(state.effect, isUpdate);
        else if (const auto shown = effects_.find(state.effect); shown != effects_.end())
            shown->second.UnLoadEffect();
    }
}

void ShipEffectManager::ShowEffect(EffectModelType type, bool isUpdate) {
    const auto state = std::ranges::find(kShipStates, type, &ShipState::effect);
    if (state == std::end(kShipStates)) return;
    ShipOpenEffect& effect = effects_[type];
    effect.InitPath(state->folder);
    effect.ShowEffect(type, parent, {0, state->height, 0}, isUpdate);
}

void ShipEffectManager::UnLoadAllEffect() {
    // The entries stay in the map with empty handles, ready for the next ShowEffect.
    for (auto& [type, effect] : effects_) effect.UnLoadEffect();
}
