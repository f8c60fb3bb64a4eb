#pragma once
#include "world/map/effects/MapEffectManager.h"

// One effect around a city, such as a shield. It can begin with an opening animation, and then lasts.
class ShipOpenEffect {
public:
    void InitPath(std::string_view path) { assetPath = path; }
    void ShowEffect(EffectModelType type, const Handle<SceneObject>& parent, Vector3 position, bool isFirstShow);
    void UnLoadEffect();

private:
    std::string assetPath;
    Handle<SceneObject> effectGo, effectOpenGo;
};

// Shows the fire and the shields around one city.
class ShipEffectManager {
public:
    void Init(Handle<SceneObject> city) { parent = std::move(city); }
    // Shows the effects of these MapRules::State values and removes all others. With `isUpdate`, a new effect starts
    // with its opening animation.
    void ShowEffect(const std::vector<int32_t>& states, bool isUpdate);
    void ShowEffect(EffectModelType type, bool isUpdate);
    void UnLoadAllEffect();

private:
    Handle<SceneObject> parent;
    std::map<EffectModelType, ShipOpenEffect> effects_;
};
