#include "city/scene/MainPlainLand.h"

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/PlainMap.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/ZNGestureEvent.h"
#include "engine/content/Template.h"
#include "engine/render/TextMesh.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(MainPlainLand, blockId, BuildingNode, levelLabel, upgradeModelGo)

namespace {
constexpr float kFocusDistance = 26;
}  // namespace

void MainPlainLand::OnStart() { ShowLevelNum(bool(baseBuilding)); }

Vector3 MainPlainLand::GetObjectPosition() const { return Owner().Position(); }

// ---- Touch

bool MainPlainLand::OnTouch(const ZNGestureEvent& gesture) {
    OvrenEntityRep::OnTouch(gesture);
    if (!gesture.Is<ZNTapEvent>()) return false;
    if (Model<BuildingInfoModel>()->IsSwapBuildingState) {
        OvrenEventManager::SendMessage(EventName::SwapBlockBuilding, blockId);
        return false;
    }
    HandleTap();
    return true;
}

void MainPlainLand::HandleTap() {
    const CityManager* city = CityManager::GetInstance();
    if (city && !city->PlayCameraFlag && App::GetGameMode() == GameMode::City) OnClickBlock();
}

void MainPlainLand::OnClickBlock() {
    if (isLock) {
        CityManager::GetInstance()->OnLockedLand(blockId);
    } else if (baseBuilding && baseBuilding->IsLockedState()) {
        baseBuilding->TapLock();
    } else if (!CollectOrFinish()) {
        ClickBlockBuild();
    }
    if (const auto event = std::exchange(clickBlockEvent_, nullptr)) event();
}

// What waits to be taken comes first, and work that can be finished for nothing. Other news are told by the bubble
// alone, or the building's menu could not be reached as long as there are any.
bool MainPlainLand::CollectOrFinish() {
    if (!baseBuilding) return false;
    switch (baseBuilding->GetTipsStatus()) {
        case BuildTipsStatus::FreeTime:
        case BuildTipsStatus::FreeResearch:
        case BuildTipsStatus::FinishTrain:
        case BuildTipsStatus::FinishHealing:
        case BuildTipsStatus::CollectResource:
        case BuildTipsStatus::FullCollectResource: baseBuilding->GetTips()->ClickTips(); return true;
        default: return false;
    }
}

void MainPlainLand::ClickBlockBuild() {
    if (const auto camera = ZNRtsCameraController::Instance())
        camera->FocusAtLocation(GetObjectPosition(), kFocusDistance, {});
    TapBuilding();
}

// ---- Looks

Handle<SceneObject> MainPlainLand::Place(const std::string& name, std::string_view folder) {
    Clear();
    const auto model = AssetManager::Instance()->LoadPrefab(name, folder);
    const auto placed = model ? model->Instantiate(BuildingNode) : nullptr;
    if (const auto map = PlainMap::Instance()) map->Refresh(*this);
    return placed;
}

void MainPlainLand::Clear() {
    baseBuilding = nullptr;
    if (IsEmpty()) return;
    while (!IsEmpty()) BuildingNode->Child(0)->DestroyNow();
    if (const auto map = PlainMap::Instance()) map->Refresh(*this);
}

Handle<SceneObject> MainPlainLand::Release() {
    baseBuilding = nullptr;
    const auto model = BuildingNode->Child(0);
    if (model) model->SetParent(&Owner());
    return model;
}

void MainPlainLand::ShowLevelNum(bool isShown) {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    isShown = isShown && baseBuilding && type && type->GetShowBuildingLv();
    if (!levelLabel) return;
    levelLabel->Owner().SetActive(isShown);
    if (isShown) levelLabel->text = std::to_string(row->GetLevel());
}

void MainPlainLand::SetUpgradeModelStatus(bool isShown) {
    if (upgradeModelGo) upgradeModelGo->SetActive(isShown);
}

bool MainPlainLand::IsCanUpgradeNow() const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    return type && baseBuilding && row->GetLevel() < type->GetMaxLevel() &&
           !Model<JobModel>()->GetJobOperationByBlockId(blockId) &&
           Model<BuildingInfoModel>()->CanUpgrade(row->GetID() + 1);
}
