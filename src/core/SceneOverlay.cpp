/*
 * Connects touches on overlay elements with the camera's movement, so that pressing one halts the
 * glide.
 */
#include "core/SceneOverlay.h"

#include "core/GroundCamera.h"
#include "core/ZNGameState.h"
#include "engine/input/TouchRouter.h"
#include "engine/render/Camera.h"

BIND(SceneOverlay)

bool SceneOverlay::IsGliding() const { return TouchRouter::IsSceneGliding(); }

void SceneOverlay::OnInitializePotentialDrag(const PointerEvent&) {
    const auto camera = Camera::Main() ? Camera::Main()->GetComponent<GroundCamera>() : nullptr;
    // Nothing is stopped if there is no main camera, it has no GroundCamera, or touch is switched
    // off.
    if (camera && ZNGameState::TouchEnable()) camera->Stop();
}
