#pragma once
#include "world/map/effects/MapEffectManager.h"

// One effect around a city: as it begins, or as it stays.
class ShipOpenEffect {
public:
    void InitPath(std::string_view path) { assetPath = path; }
    void ShowEffect(EffectModelType type, const Handle<SceneObject>& parent, Vector3 position, bool isFirstShow);
    void UnLoadEffect();

private:
    std::string assetPath;
    Handle<SceneObject> effectGo, effectOpenGo;
};

// The fire and the covers of one city.
class ShipEffectManager {
public:
    void Init(Handle<SceneObject> city) { parent = std::move(city); }
    // With `isUpdate`, what is new is shown as it begins.
    void ShowEffect(const std::vector<int32_t>& states, bool isUpdate);  // these and no others
    void ShowEffect(EffectModelType type, bool isUpdate);
    void UnLoadAllEffect();

private:
    Handle<SceneObject> parent;
    std::map<EffectModelType, ShipOpenEffect> effects_;
};
