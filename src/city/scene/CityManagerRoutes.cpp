#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/motion/VirtualCamera.h"
#include "engine/render/Camera.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "rules/TaskKindId.h"
#include "ui/windows/UIManager.h"

namespace {
constexpr float kRouteSpeed = 3, kWindowLeaves = 1;
constexpr double kFocusEnds = 0.6;
}  // namespace

bool CityManager::CloseRing() {
    if (!fanPopup || !fanPopup->IsShow()) return false;
    const auto camera = ZNRtsCameraController::Instance();
    if (const auto block = GetBuildingObj(fanPopup->TargetBlockId))
        camera->FocusAtLocation(block->Position(), camera->GetDistanceForCamera(), {}, true, 1, /*isRecord=*/false);
    fanPopup->Hide(/*instant=*/false);
    return true;
}

// ---- A block beside a window

void CityManager::SetFoucsBuilding(const Handle<SceneObject>& block) {
    const auto camera = ZNRtsCameraController::Instance();
    if (!camera || (!block && !_curFoucsBuilding)) return;
    // Stops the previous camera movement, which would otherwise interfere with this one.
    StopRoutine(cameraAction_);
    CancelCall(&CityManager::SetPlayCameraFlag);
    if (block) {
        if (_curFoucsBuilding) _curFoucsBuilding->GetComponent<MainPlainLand>()->FoucsBuilding(false);
        if (!CineTransfer->IsActive()) {  // stores the player's view, unless it is stored already
            CineTransfer->SetPosition(camera->getTransformPosition());
            CineTransfer->SetRotation(camera->getTransformRotation());
            CineTransfer->GetComponent<VirtualCamera>()->fieldOfView = camera->GetComponent<Camera>()->fieldOfView;
            CineTransfer->SetActive(true);
        }
        SetBlendControllerActive(true);
        _curFoucsBuilding = block;
    }
    cameraAction_ = StartRoutine(PlayCameraAction(/*isStart=*/bool(block)));
}

Routine CityManager::PlayCameraAction(bool isStart) {
    PlayCameraFlag = true;
    co_await EndOfFrame();
    _curFoucsBuilding->GetComponent<MainPlainLand>()->FoucsBuilding(isStart);
    if (isStart) co_return;
    _curFoucsBuilding = nullptr;
    CallAfter(kFocusEnds, &CityManager::SetPlayCameraFlag);
    co_await Seconds(MoveRtsCameraWaitTime);
    SetBlendControllerActive(false);
    CineTransfer->SetActive(false);
}

void CityManager::SetBlendControllerActive(bool isActive) {
    ZNRtsCameraController::Instance()->GetComponent<CameraBlender>()->SetEnabled(isActive);
    OvrenDebug::Log(fmt::format("camera blending: {}", isActive));
}

void CityManager::CineTransferOnAlive() {
    if (_curFoucsBuilding) _curFoucsBuilding->GetComponent<MainPlainLand>()->FoucsBuilding(true);
}

// ---- The way to a building that another building requires

void CityManager::GoToPreBuild(int buildLevelId) {
    EndRoute();
    IsGoPreBuildState = true;
    routeHold_.emplace();
    InvokeHandler(kWindowLeaves, buildLevelId);
}

void CityManager::InvokeHandler(float delay, int buildLevelId) {
    preBuildLevel = buildLevelId;
    CallAfter(delay, &CityManager::OpenBlockUpgradeUI);
}

void CityManager::OpenBlockUpgradeUI() {
    const auto wanted = BuildingLevelManager::Instance()->GetDataByID(preBuildLevel);
    if (!wanted) return EndRoute();
    const auto buildings = Model<BuildingInfoModel>();
    const int type = wanted->GetType();
    if (const auto land = GetMainPlainLandByBlockId(buildings->GetBlockIdByType(type))) {
        const Delegate<void()> arrived(this, [this, type, block = land->blockId] {
            if (Model<BuildingInfoModel>()->GetUnlockStateByBuildType(type))
                return void(StartRoutine(OpenBuildingUpgradeUI(block)));
            EndRoute();
            // The building's type is still locked. A guide points at the building, because the player has to tap it to
            // unlock the type.
            OvrenTaskManager::Instance()->StarGuideTask({type}, TaskKindId::Upgrade, 0);
        });
        return land->GuideClickBlock(land->GetObjectPosition(), arrived, kRouteSpeed);
    }
    const int free = buildings->GetUnlockBlockIdForBuildType(type);
    if (free > 0) return GoToPlot(free, type);
    if (free < 0) UIManager::ShowNoticeByLangueKey("Tips.BuildingNotBuild");
    EndRoute();
}

void CityManager::GoToPlot(int blockId, int buildType) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    if (!land) return EndRoute();
    const Delegate<void()> arrived(this, [=, this] { StartRoutine(OpenBuildingCreateUI(blockId, land, buildType)); });
    land->GuideClickBlock(land->GetObjectPosition(), arrived, kRouteSpeed);
}

Routine CityManager::OpenBuildingUpgradeUI(int blockId) {
    co_await EndOfFrame();
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const int next = row ? OvrenUtils::GetBuldingLevelIdForBuildType(row->GetType(), row->GetLevel() + 1) : 0;
    if (row) UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {blockId, next});
    EndRoute();
}

Routine CityManager::OpenBuildingCreateUI(int blockId, Handle<MainPlainLand> land, int buildType) {
    co_await EndOfFrame();
    const auto plot = MakeRef<CreateBuildingUIEntity>(blockId, buildType, land->Owner().Position());
    UIManager::OpenMenuUI(UIName::UI_ChooseBuilding_win, {plot});
    EndRoute();
}

void CityManager::EndRoute() {
    IsGoPreBuildState = false;
    routeHold_.reset();
}

// ---- Out of the city

void CityManager::ChangeWorldMap(const Ref<Msg::WPoint>& point) {
    if (cityUIObject) cityUIObject->ChangeWorldMapToGarrison(point);
}

void CityManager::ChangeWorldMap(Delegate<void()> callBack) {
    if (cityUIObject) cityUIObject->ChangeWorldMapThen(std::move(callBack));
}

void CityManager::ChangeWorldMap(const std::string& marchId) {
    if (cityUIObject) cityUIObject->ChangeWorldMapToRally(marchId);
}

void CityManager::CityBottomTween(bool isShown) {
    if (cityUIObject) cityUIObject->BottomTween(isShown);
}
