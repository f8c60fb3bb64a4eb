/*
 * Collects the city's resources when the player shakes the phone, judged by the change in sideways
 * acceleration between frames.
 */
#include "city/scene/CellphoneVibrate.h"

#include "city/screen/ResourceModel.h"
#include "engine/device/Device.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/WindowTutorial.h"

BIND(CellphoneVibrate, distance)

void CellphoneVibrate::OnStart() { old_x = Device::Current().acceleration.x; }

void CellphoneVibrate::OnFrame() {
    Device& phone = Device::Current();
    // Signed, so only a rise counts: with a `distance` of 1, going from -0.5 to 0.8 passes, but
    // the way back doesn't.
    const float change = phone.acceleration.x - std::exchange(old_x, phone.acceleration.x);
    if (change <= distance || !UIManager::CurrentUI()) return;
    if (const auto tutorial = UIManager::Instance()->GetTutorial(); tutorial && tutorial->IsForced()) return;
    phone.Vibrate();
    Model<ResourceModel>()->ClickCollectAll();
}
