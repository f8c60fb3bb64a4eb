#include "core/ZNGameState.h"

#include "core/EntityTouchController.h"
#include "core/PlayerPreferenceData.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Shader.h"
#include "ui/windows/UIManager.h"

BIND(ZNGameState)

// ---- Touches ----

namespace {

bool MoveCamera(const Camera& camera, const ZNGestureEvent& gesture) {
    const auto listeners = camera.Owner().GetComponents<IGestureListener>();
    return std::ranges::any_of(listeners, [&](const auto& each) { return each && each->HandleGesture(gesture); });
}

}  // namespace

bool ZNGameState::HandleGesture(const ZNGestureEvent& gesture) {
    if (!IsForScene(gesture) || !touchEnable_) return false;
    const auto camera = Camera::Main();
    if (!camera) return false;
    return EntityTouchController::HandleGesture(gesture) || MoveCamera(*camera, gesture);
}

// A touch belongs to where it began. So a drag of the map may pass over buttons, and a finger that has closed a
// window does not tap what was behind it.
bool ZNGameState::IsForScene(const ZNGestureEvent& gesture) {
    if (gesture.Is<ZNFingerDownEvent>()) hasBegunOnScene_ = !UIManager::IsPointerOverUIObject();
    if (!hasBegunOnScene_) return false;
    return gesture.Phase != GesturePhase::Instant || !UIManager::IsPointerOverUIObject();
}

// ---- Quality ----

void ZNGameState::SetGameQuality() {
    static constexpr int shaderDetails[] = {100, 100, 150, 300, 300};
    const int level = PlayerPreferenceData::GetImageQuality.Get();
    if (level < 0 || level >= static_cast<int>(std::size(shaderDetails))) return;
    Quality::SetLevel(level);
    Shader::SetMaximumDetail(shaderDetails[level]);
}
