#include "city/scene/BlockStatus.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/ZNGestureEvent.h"
#include "engine/motion/ClipPlayer.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BlockStatus, lockGo, unlockGo, unlockEffect)

// Seconds from the start of the opening animation until the barrier is destroyed.
static constexpr double kBarrierGoes = 2;

void BlockStatus::Init(const Ref<Ovren::GDS::UnlockTable>& area) {
    unlockTableData = area;
    UpdateStatus();
    if (unlockEffect) unlockEffect->SetActive(false);
}

void BlockStatus::UpdateStatus() {
    canUnlock = Model<BuildingInfoModel>()->GetShipLevel() >= unlockTableData->GetUnlockLevel();
    lockGo->SetActive(!canUnlock);
    unlockGo->SetActive(canUnlock);
}

bool BlockStatus::OnTouch(const ZNGestureEvent& gesture) {
    if (isLockingNow) return false;
    OvrenEntityRep::OnTouch(gesture);
    if (Model<BuildingInfoModel>()->IsSwapBuildingState || !gesture.Is<ZNTapEvent>()) return false;
    if (canUnlock)
        UIManager::OpenMenuUI(UIName::UI_UnlockBlock, {unlockTableData->GetIncludeLand().at(0)});
    else
        UIManager::ShowNoticeByLangueKey("Tips.UnLockShipLevel", {unlockTableData->GetUnlockLevel()});
    return true;
}

void BlockStatus::ShowUnlockAnimation() {
    isLockingNow = true;
    if (unlockEffect)
        for (const bool isShown : {false, true}) unlockEffect->SetActive(isShown);
    for (const auto& clips : Owner().GetComponentsInChildren<ClipPlayer>()) clips->Play("open");
    Owner().DestroyAfter(kBarrierGoes);
}
