/*
 * Decides whether the milestone button is visible, and opens the milestone window from it.
 */
#include "events/activities/milestones/MilestoneButton.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/ZNRtsCameraController.h"
#include "core/AppState.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(MilestoneButton, milestoneGo, OnMoveTo)

void MilestoneButton::OnStart() { UpdateButtonState(); }

void MilestoneButton::UpdateButtonState() {
    // Both are needed: an unlocked Bunker and at least one id in the model's list of waiting
    // rewards.
    milestoneGo->SetActive(Model<BuildingInfoModel>()->GetUnlockStateByBuildType(BuildType::Bunker) &&
                           Model<MilestoneModel>()->CheckAllMilestone());
}

void MilestoneButton::OnMoveTo() {
    // Only the city view has its drag reset, and the camera may not exist.
    if (const auto& camera = ZNRtsCameraController::Instance(); camera && AppState::GetGameMode() == GameMode::City)
        camera->CancleResetDragScreen();
    UIManager::OpenMenuUI(UIName::UI_Milestone);
}
