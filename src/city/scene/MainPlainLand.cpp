#include "city/scene/MainPlainLand.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/plain/PlainMap.h"
#include "city/scene/props/CitySign.h"
#include "city/scene/props/ShowBuildLevel.h"
#include "city/screen/CityEntry.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/VirtualCamera.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "net/ModelManager.h"

BIND(MainPlainLand, blockId, BuildingNode, CineCamera, showBuildLevel, upgradeModelGo, closestView)

namespace {
constexpr float kFocusForHeight = 3;  // distance of the camera for each metre of a tall building's height
constexpr int kFirstSmallBlock = 101;
}  // namespace

// ---- The view

Vector3 MainPlainLand::GetObjectPosition() const { return Owner().Position() + GetComponent<BoxCollider>()->center; }

float MainPlainLand::FocusDistance() const {
    float highest = 0;
    for (const auto& part : BuildingNode->GetComponentsInChildren<MeshRenderer>())
        highest = std::max(highest, part->Bounds().max.y);
    return std::max(closestView, highest * kFocusForHeight);
}

void MainPlainLand::GuideClickBlock(Vector3 position, std::function<void()> arrived, float speed) {
    ZNRtsCameraController::Instance()->FocusAtLocation(position, FocusDistance(), std::move(arrived),
                                                       /*delayCallback=*/true, speed);
}

void MainPlainLand::ClickBlockBuild() {
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = buildings->GetBuildingDataForBlockId(blockId);
    if (row && !buildings->GetUnlockStateByBuildType(row->GetType())) return;
    ZNRtsCameraController::Instance()->FocusAtLocation(
        GetObjectPosition(), FocusDistance(), [this] { TapBuilding(); }, /*delayCallback=*/false);
}

void MainPlainLand::FoucsBuilding(bool isOn) { CineCamera->GetComponent<VirtualCamera>()->SetEnabled(isOn); }

// ---- The building on the plot

bool MainPlainLand::IsLockedState() const { return baseBuilding && baseBuilding->IsLockedState(); }

Handle<SceneObject> MainPlainLand::Place(const std::string& name, std::string_view folder) {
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

void MainPlainLand::ShowLevelNum(bool isShown) {
    if (!showBuildLevel) return;
    const auto row = isShown && baseBuilding ? Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId) : nullptr;
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (row && (!type || type->GetShowBuildingLv()))
        showBuildLevel->ShowLevel(row->GetLevel());
    else
        showBuildLevel->Owner().SetActive(false);
}

void MainPlainLand::SetUpgradeModelStatus(bool isShown) {
    const bool isMarked = isShown && !CityEntry::IsPlayerNew();
    if (upgradeModelGo) upgradeModelGo->SetActive(isMarked);
    const bool staysInView = isMarked && HelpsShip();
    for (const auto& sign : Owner().GetComponentsInChildren<CitySign>(/*inactiveToo=*/true))
        if (!sign->Owner().IsInside(*BuildingNode)) sign->StayInView(staysInView);
}

// Returns whether an upgrade of the building brings the main ship to its next level, or nearer to it.
bool MainPlainLand::HelpsShip() const {
    if (blockId == kShipBlock) return true;
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = buildings->GetBuildingDataForBlockId(blockId),
               ship = buildings->GetBuildingDataForBlockId(kShipBlock);
    if (!row || !ship || buildings->GetBuildingDataForType(row->GetType()) != row) return false;
    return std::ranges::any_of(BuildingInfoModel::GetPreConditionsForLevelId(ship->GetID() + 1), [&](int id) {
        const auto needed = BuildingLevelManager::Instance()->GetDataByID(id);
        return needed && needed->GetType() == row->GetType() && needed->GetLevel() > row->GetLevel();
    });
}

void MainPlainLand::CheckBuildingUpgradeStatus() {
    const auto ring = CityManager::GetInstance()->GetFanPopup();
    SetUpgradeModelStatus(IsCanUpgradeNow() && !(ring && ring->IsShownAround(blockId)));
}

bool MainPlainLand::IsCanUpgradeNow() const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type || !baseBuilding || row->GetLevel() >= type->GetMaxLevel()) return false;
    if (Model<JobModel>()->GetJobOperationByBlockId(blockId)) return false;
    if (blockId == kShipBlock && !Model<BuildingInfoModel>()->CheckShipCanUpdrade()) return false;
    const auto next = BuildingLevelManager::Instance()->GetDataByID(row->GetID() + 1);
    return next && Model<BuildingInfoModel>()->CanUpgrade(next->GetID()) &&
           std::ranges::all_of(UpgradeCost::Of(*next), &UpgradeCost::IsEnough);
}

// ---- While a building is being moved

void MainPlainLand::ShowSwapMark(Handle<SceneObject>& mark, const char* color) {
    if (!mark) {
        mark = Place(fmt::format("ef_Mod_BuildingMovement_{}_{}", color, blockId < kFirstSmallBlock ? 'L' : 'S'),
                     AssetManager::Art_ModelEffect_Path);
        mark->SetLocalPosition({0, 0.2f, 0});
    }
    mark->SetActive(true);
    ShowLevelNum(false);
}

void MainPlainLand::ShowCanMoveGo() { ShowSwapMark(canMoveGo, "Green"); }

void MainPlainLand::ShowCanNotMySelfMoveGo() { ShowSwapMark(canNotMoveGo, "Red"); }

void MainPlainLand::HideCanMoveGo() {
    for (const auto& mark : {canMoveGo, canNotMoveGo})
        if (mark) mark->SetActive(false);
    if (baseBuilding && !Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId)) {
        const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
        if (job && job->jobType == JobType::Create_Build) {
            if (const auto target = BuildingLevelManager::Instance()->GetDataByID(job->id))
                CityManager::GetInstance()->CreateBuilding(blockId, target, /*isCreate=*/true);
            else
                OvrenDebug::LogError(fmt::format("{} id is not in BuildingLevel", job->id));
            OvrenEventManager::SendMessage(EventName::RefreshBuildTips, blockId);
            OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
        } else {
            baseBuilding->Owner().DestroyNow();
        }
    }
    ShowLevelNum(true);
}
