#include "city/scene/MainGround.h"

#include "city/scene/CityManager.h"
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
    const auto city = CityManager::GetInstance();
    if (city && !UIManager::CheckGuiRaycastObjects()) city->CloseRing();
}
