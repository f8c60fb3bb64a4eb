#include "city/scene/MainGround.h"

#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "core/ZNGestureEvent.h"
#include "ui/windows/UIManager.h"

BIND(MainGround)

bool MainGround::OnTouch(const ZNGestureEvent& gesture) {
    OvrenEntityRep::OnTouch(gesture);
    if (!gesture.Is<ZNTapEvent>()) return false;
    HandleTap();
    return true;
}

void MainGround::HandleTap() {
    const CityManager* city = CityManager::GetInstance();
    const auto ring = city ? city->GetFanPopup() : nullptr;
    if (!ring || !ring->IsShow() || UIManager::CheckGuiRaycastObjects()) return;
    const auto camera = ZNRtsCameraController::Instance();
    if (const auto block = city->GetBuildingObj(ring->TargetBlockId))
        camera->FocusAtLocation(block->Position(), camera->GetDistanceForCamera(), {}, true, 1, /*isRecord=*/false);
    ring->Hide(/*instant=*/false);
}
