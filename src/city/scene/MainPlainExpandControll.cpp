#include "city/scene/MainPlainExpandControll.h"

#include "city/scene/PlainStage.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/Animator.h"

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
    ExpandAnimator->SetInteger("idle_state", isNew ? 0 : 1);
}
