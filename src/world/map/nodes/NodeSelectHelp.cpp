/*
 * Loads an effect under a node's object as its mark. SetEffectParent replaces the previous mark
 * and restarts the time, and Update has to be called regularly to remove the mark once its time is
 * up.
 */
#include "world/map/nodes/NodeSelectHelp.h"

#include "content/AssetManager.h"
#include "world/map/effects/MapEffectManager.h"

namespace {

constexpr const char* kSelectMark = "ef_Scene_ShipNPCNotice";
constexpr double kMarkStays = 3;  // seconds until the mark disappears

}  // namespace

bool NodeSelectHelp::IsSelectPoint(const Ref<Msg::WPoint>& point) const {
    return point && SelectPoint && point->x == SelectPoint->x && point->y == SelectPoint->y;
}

void NodeSelectHelp::SetEffectParent(const Handle<SceneObject>& trans) {
    lastTime = Clock::RealTime();
    parent = trans;
    HideSelectEffect();
    ShowSelectEffect();
    // From here on IsSelectPoint matches no point until a new one is stored.
    SelectPoint = nullptr;
}

void NodeSelectHelp::ShowSelectEffect() {
    SelectEffect = MapEffectManager::Instance()->LoadUnder(parent, kSelectMark, AssetManager::Art_NormalEffect_Path);
}

void NodeSelectHelp::HideSelectEffect() {
    // Empties the handle while passing the effect on, so Update doesn't unload it again.
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(SelectEffect, nullptr), kSelectMark);
}

void NodeSelectHelp::Update() {
    if (SelectEffect && Clock::RealTime() - lastTime > kMarkStays) HideSelectEffect();
}
