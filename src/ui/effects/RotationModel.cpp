#include "ui/effects/RotationModel.h"

#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(RotationModel, speed)

static constexpr float kDegreesPerPixel = -0.5f;

void RotationModel::OnDrag(const PointerEvent& event) {
    if (const auto viewer = UIManager::GetDisplayModel())
        viewer->Turn(FromAngles({0, speed * event.delta.x * kDegreesPerPixel, 0}));
}

void RotationModel::OnEndDrag(const PointerEvent&) {
    if (const auto viewer = UIManager::GetDisplayModel()) viewer->StartRatotion();
}

void RotationModel::OnPointerClick(const PointerEvent&) {
    if (const auto viewer = UIManager::GetDisplayModel()) viewer->PlayAnimation();
}
