#include "city/scene/MainGround.h"

#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "core/ZNGestureEvent.h"

BIND(MainGround)

bool MainGround::OnTouch(const ZNGestureEvent& gesture) {
    OvrenEntityRep::OnTouch(gesture);
    if (!gesture.Is<ZNTapEvent>()) return false;
    const auto ring = FanPopup::Instance();
    if (!ring->IsShow()) return true;
    ring->Hide();
    const auto camera = ZNRtsCameraController::Instance();
    const auto land = CityManager::GetInstance()->GetMainPlainLandByBlockId(ring->TargetBlockId());
    if (camera && land) camera->FocusAtLocation(land->GetObjectPosition(), camera->GetDistanceForCamera());
    return true;
}
