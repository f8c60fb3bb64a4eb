#include "ui/effects/RotationModel.h"

#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(RotationModel, speed)

namespace {
constexpr float kDegreesPerPixel = -0.5f;
constexpr float kLongestTap = 10;  // pixels
}  // namespace

void RotationModel::OnDrag(const PointerEvent& event) {
    if (const auto viewer = UIManager::GetDisplayModel())
        viewer->Turn(FromAngles({0, speed * event.delta.x * kDegreesPerPixel, 0}));
}

void RotationModel::OnEndDrag(const PointerEvent&) {
    if (const auto viewer = UIManager::GetDisplayModel()) viewer->StartRatotion();
}

void RotationModel::OnPointerClick(const PointerEvent& event) {
    if (glm::distance(event.position, event.pressPosition) > kLongestTap) return;
    if (const auto viewer = UIManager::GetDisplayModel()) viewer->PlayAnimation();
}
