#include "app/App.h"
#include "app/AppConfig.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/BarrackBuild.h"
#include "city/scene/BlockButtonId.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/BlockStatus.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainChooseState.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ResourceBuild.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "city/tech/TechModel.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGestureEvent.h"
#include "engine/physics/Collider.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

namespace {

// Seconds after the building's ring of buttons has opened in which further taps on the building are ignored.
constexpr double kSecondTap = 0.5;

void OfferBuildings(const MainPlainLand& land) {
    if (Model<BuildingInfoModel>()->GetCreateBuildList(land.blockId).empty())
        return UIManager::ShowNoticeByLangueKey("Tips.NoNewBuilding");
    UIManager::OpenMenuUI(UIName::UI_ChooseBuilding_win,
                          {MakeRef<CreateBuildingUIEntity>(land.blockId, 0, land.Owner().Position())});
}

bool DoesTutorialAllow(int blockId) {
    const auto screen = Model<PlayerInfoModel>()->GetFTE() ? CityManager::GetInstance()->GetCityObject() : nullptr;
    const auto guide = screen ? screen->GetNewPlayerGuide() : nullptr;
    const ClickBlockHandle filter = guide ? guide->GetBlockHandle() : nullptr;
    return !filter || filter(blockId);
}

int64_t TimeLeftOn(int blockId) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    return job ? job->TimeLeft() : 0;
}

}  // namespace

bool MainPlainLand::OnTouch(const ZNGestureEvent& gesture) {
    OvrenEntityRep::OnTouch(gesture);
    if (!gesture.Is<ZNTapEvent>()) return false;
    if (!Model<BuildingInfoModel>()->IsSwapBuildingState) {
        if (!DoesTutorialAllow(blockId)) return false;
        HandleTap();
        return true;
    }
    const bool isTarget = canMoveGo && canMoveGo->IsActive() && !(canNotMoveGo && canNotMoveGo->IsActive());
    if (isTarget) OvrenEventManager::SendMessage(EventName::SwapBlockBuilding, blockId);
    return false;
}

void MainPlainLand::HandleTap() {
    const CityManager* city = CityManager::GetInstance();
    if (city && !city->PlayCameraFlag && !UIManager::CheckGuiRaycastObjects() && App::GetGameMode() == GameMode::City)
        OnClickBlock();
}

void MainPlainLand::OnClickBlock() {
    if (isLock) {
        if (const auto barrier = CityManager::GetInstance()->GetBlockStatus(blockId)) barrier->OnTouch(ZNTapEvent());
    } else if (!GetBuildResForBuildStatus() && !(baseBuilding && baseBuilding->IsLocked())) {
        ClickBlockBuild();
    }
    CheckBlockEvent();
}

void MainPlainLand::CheckBlockEvent() {
    if (const auto event = std::exchange(ClickBlockEvent, nullptr)) event();
}

// ---- Finished work that the player can collect

bool MainPlainLand::GetBuildResForBuildStatus() {
    if (!baseBuilding) return false;
    if (Model<JobModel>()->IsFreeJob(blockId)) {
        baseBuilding->InitBuildTipsData();  // updates the bubble, which may not offer the free finish yet
        // Only some jobs have a bubble that finishes them for free. For the others, the caller opens the ring of
        // buttons.
        const BuildTipsStatus offered = baseBuilding->GetTipsStatus();
        if (offered != BuildTipsStatus::FreeTime && offered != BuildTipsStatus::FreeResearch) return false;
        baseBuilding->buildingTips->ClickTips();
        return true;
    }
    const BuildStatusType status = Model<BuildingInfoModel>()->GetBuildStatuForBlockId(blockId);
    if (status == BuildStatusType::Healing && TimeLeftOn(blockId) < 1)
        baseBuilding->GainWoundedSoldiers(/*isFromTips=*/false);
    else if (status == BuildStatusType::Collect)
        Cast<ResourceBuild>(baseBuilding)->ClickCollect(/*isFromTips=*/false);
    else if (IsGetNewTroops(status))
        Cast<BarrackBuild>(baseBuilding)->GetNewTroops(/*isFromTips=*/false);
    else
        return false;
    return true;
}

bool MainPlainLand::IsGetNewTroops(BuildStatusType status) const {
    return status == BuildStatusType::Recruiting && TimeLeftOn(blockId) <= 0;
}

bool MainPlainLand::IsGetResource(int blockId, int buildType) {
    const auto mine = Cast<ResourceBuild>(CityManager::GetInstance()->GetBaseBuildForBlockId(blockId));
    return BuildType::IsMine(buildType) && mine && mine->IsCollect();
}

bool MainPlainLand::FinishFreeJob() {
    const auto buildings = Model<BuildingInfoModel>();
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!job || TimeLeftOn(blockId) > buildings->GetFreeSpeedUpTime()) return false;
    if (job->IsGrowth())
        buildings->InstantBuilding(blockId, nullptr);
    else if (job->jobType == JobType::Upgrading_Tech)
        Model<TechModel>()->InstantUpgradingTech(job->id, blockId);
    else
        return false;
    return true;
}

// ---- The menus

void MainPlainLand::TapBuilding() {
    if (FinishFreeJob()) return;
    GetBuildResForBuildStatus();  // collects first, because a mine that waits for collection has no buttons
    if (blockId == kShipBlock) StartRoutine(OvrenLocalEventLogManager::RecordFPS("cityFPS"));
    const bool isBuilt = baseBuilding && Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    if (!isBuilt && !Model<JobModel>()->GetJobOperationByBlockId(blockId)) return OfferBuildings(*this);
    if (lastClickTime > 0 && Clock::RealTime() - lastClickTime < kSecondTap) return;

    if (CityManager::GetInstance()->GetFanPopup()->IsShownAround(blockId)) {
        if (OvrenTaskManager::PointsIntoRing()) return;
        const auto camera = ZNRtsCameraController::Instance();
        camera->FocusAtLocation(GetObjectPosition(), camera->GetDistanceForCamera(),
                                Delegate<void()>(this, &MainPlainLand::HideFanPopup), /*delayCallback=*/true, 1,
                                /*isRecord=*/false);
        lastClickTime = 0;
        return;
    }
    ShowFanPopButton();
    lastClickTime = Clock::RealTime();
}

void MainPlainLand::HideFanPopup() { CityManager::GetInstance()->GetFanPopup()->Hide(/*instant=*/false); }

void MainPlainLand::ShowFanPopButton() {
    const auto row = BlockButtonModel::GetBuildingOn(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type) return;
    const auto model = Model<BlockButtonModel>();
    const auto buttons = model->GetBuildButtonForType(
        type->GetID(), Model<BuildingInfoModel>()->GetBuildStatuForBlockId(blockId), blockId);
    if (buttons.empty()) return;
    FanPopup::InitInfo info{blockId, type->GetName(), type->GetSmallIcon(), {}};
    for (const auto& button : buttons)
        if (button->GetID() != BlockButtonId::MonthCard || AppConfig::Instance()->OpenMonthCard)
            info.buttons.push_back({button->GetID(), button->GetName(), button->GetIcon(),
                                    model->GetClickBuildButtonList(button->GetID(), blockId)});

    const auto ring = CityManager::GetInstance()->GetFanPopup();
    ring->RegisterFollowTarget(&Owner(), GetComponent<BoxCollider>()->center);
    ring->Init(info);
    AudioManager::PlayFrequent(type->GetClickMedia());
    ring->Show();
    MainChooseState::ShowChooseState(*this);
}
