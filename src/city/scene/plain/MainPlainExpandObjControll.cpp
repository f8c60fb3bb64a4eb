/*
 * Switches the object's box collider on or off, depending on whether its stage of the plain is
 * open, at the start and with each MainPlainExpandShowBuilding message; without such a collider it
 * does nothing.
 */
#include "city/scene/plain/MainPlainExpandObjControll.h"

#include "city/scene/plain/PlainStage.h"
#include "core/OvrenEventManager.h"
#include "engine/physics/Collider.h"

BIND(MainPlainExpandObjControll, ExpandLocalSign)

void MainPlainExpandObjControll::OnStart() {
    OvrenEventManager::RegisterMessage(EventName::MainPlainExpandShowBuilding, this,
                                       &MainPlainExpandObjControll::ExpandFinishCallback);
    ExpandFinishCallback();
}

void MainPlainExpandObjControll::ExpandFinishCallback() {
    if (const auto touched = GetComponent<BoxCollider>()) touched->SetEnabled(PlainStage::IsOpen(ExpandLocalSign));
}
