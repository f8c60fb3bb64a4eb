/*
 * Shows its object once the first stage of the plain is open, and chooses the animator's look.
 * This happens in a delayed call after creation and again with each MainPlainExpandShowBuilding
 * message, whose value tells whether the object is to appear as new.
 */
#include "city/scene/plain/MainPlainExpandControll.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/plain/PlainStage.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/Animator.h"
#include "net/ModelManager.h"

BIND(MainPlainExpandControll, ExpandAnimator)

void MainPlainExpandControll::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::MainPlainExpandShowBuilding, this,
                                       &MainPlainExpandControll::ExpandFinishCallback);
    CallAfter(0, [this] { ExpandFinishCallback(false); });
}

void MainPlainExpandControll::ExpandFinishCallback(const Value& playExpand) {
    Owner().SetActive(PlainStage::IsOpen(1));
    if (!Owner().IsActive()) return;
    const bool isNew = playExpand.As<bool>();
    ExpandAnimator->SetBool("create", isNew);
    const auto building = GetComponent<BaseBuilding>();
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = building ? buildings->GetBuildingDataForBlockId(building->blockId) : nullptr;
    // A building without a data row counts as unlocked; an object without a BaseBuilding doesn't,
    // and gets state 1.
    const bool isOpen = building && (!row || buildings->GetUnlockStateByBuildType(row->GetType()));
    ExpandAnimator->SetInteger("idle_state", isNew ? 0 : isOpen ? 2 : 1);
}
