/*
 * Narrows the cameras' culling masks and switches off their enabled image effects; Lift shows all
 * layers again and re-enables just those effects.
 */
#include "ui/windows/SceneCover.h"

#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"

static uint32_t EmptyLayer() { return 1u << ((Layers::Find("UI") + 1) % 32); }

void SceneCover::Hide(const Handle<Camera>& camera) {
    // A camera that is already hidden isn't recorded again, so this cover's Lift leaves it alone.
    if (!camera || camera->cullingMask == EmptyLayer()) return;
    camera->cullingMask = EmptyLayer();
    hidden_.push_back(camera);
    const auto effect = camera->GetComponent<ImageEffect>();
    if (!effect || !effect->IsEnabled()) return;
    effect->SetEnabled(false);
    effects_.push_back(effect);
}

void SceneCover::Lift() {
    for (const auto& camera : hidden_)
        if (camera) camera->cullingMask = Layers::kAll;
    for (const auto& effect : effects_)
        if (effect) effect->SetEnabled(true);
    *this = {};
}
