/*
 * Hides the city by moving its camera and the world by changing its camera's mask, and switches
 * off an image effect on them. The cameras are shared by all covers, but each cover records what
 * it changed itself, and Lift goes by that record.
 */
#include "ui/SceneCover.h"

#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"

namespace {

constexpr Vector3 kFarAway{0, 0, 100000};

// The layer after "UI", going round at 32: if UI is 5, the mask is 1 << 6.
uint32_t EmptyLayer() { return 1u << ((Layers::Find("UI") + 1) % 32); }

}  // namespace

void SceneCover::HideCity() {
    if (!cityCamera_ || cityCameraPlace_) return;
    SceneObject& camera = cityCamera_->Owner();
    cityCameraPlace_ = camera.Position();
    camera.SetPosition(*cityCameraPlace_ + kFarAway);
    SwitchOffEffect(*cityCamera_);
}

void SceneCover::HideWorld() {
    // If the world is hidden already, this cover records nothing, and its Lift leaves the mask
    // alone.
    if (!worldCamera_ || worldCamera_->cullingMask == EmptyLayer()) return;
    worldCamera_->cullingMask = EmptyLayer();
    isWorldHidden_ = true;
    SwitchOffEffect(*worldCamera_);
}

void SceneCover::SwitchOffEffect(const Camera& camera) {
    const auto effect = camera.GetComponent<ImageEffect>();
    if (!effect || !effect->IsEnabled()) return;
    effect->SetEnabled(false);
    effect_ = effect;
}

void SceneCover::Lift() {
    if (cityCameraPlace_ && cityCamera_) cityCamera_->Owner().SetPosition(*cityCameraPlace_);
    // A mask that was set to something else in the meantime is kept.
    if (isWorldHidden_ && worldCamera_ && worldCamera_->cullingMask == EmptyLayer())
        worldCamera_->cullingMask = Layers::kAll;
    if (effect_) effect_->SetEnabled(true);
    *this = {};
}
