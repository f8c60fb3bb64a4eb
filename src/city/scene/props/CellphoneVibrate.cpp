/*
 * Compares the phone's x acceleration with that of the frame before; a large enough rise makes the
 * phone vibrate and collects the resources.
 */
#include "city/scene/props/CellphoneVibrate.h"

#include "city/screen/ResourceModel.h"
#include "engine/device/Device.h"
#include "events/tutorial/GuideManager.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(CellphoneVibrate, distance, greoDistance)

void CellphoneVibrate::OnStart() {
    Device::Current().isGyroscopeOn = true;
    old_x = Device::Current().acceleration.x;
}

void CellphoneVibrate::OnFrame() {
    Device& phone = Device::Current();
    // Both old readings are replaced before the checks below, so they stay current in frames that
    // return early.
    const float change = phone.acceleration.x - std::exchange(old_x, phone.acceleration.x);
    const float ownChange = phone.ownAcceleration.x - std::exchange(old_greo_x, phone.ownAcceleration.x);
    if ((change <= distance && ownChange <= greoDistance) || !UIManager::CurrentUI()) return;
    if (GuideManager::IsInNewPlayerGuide()) return;
    phone.Vibrate();
    Model<ResourceModel>()->ClickCollectAll();
}
