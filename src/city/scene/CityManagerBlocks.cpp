#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/BlockStatus.h"
#include "city/scene/CityManager.h"
#include "city/scene/ResourceBuild.h"
#include "city/scene/props/TransportTroopShip.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "gds/Displayarea.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kFirstFreeBlock = 20, kFirstMineBlock = 100, kLastMineBlock = 199;

size_t ShipsFor(int soldiers) {
    size_t ships = 0;
    if (soldiers < 1) return ships;
    for (const auto& [count, row] : DisplayareaManager::Instance()->GetAllDataDict()) {
        ships = static_cast<size_t>(count);
        if (row->GetSoldierMax() > soldiers) break;
    }
    return ships;
}

}  // namespace

// ---- Blocks

Handle<MainPlainLand> CityManager::GetMainPlainLandByBlockId(int blockId) const {
    const auto found = buildGoDict.find(blockId);
    return found == buildGoDict.end() ? nullptr : found->second;
}

Handle<BaseBuilding> CityManager::GetBaseBuildForBlockId(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    return land ? land->baseBuilding : nullptr;
}

Handle<MainPlainLand> CityManager::FindLand(int blockId) {
    return mInstance ? mInstance->GetMainPlainLandByBlockId(blockId) : nullptr;
}
Handle<BaseBuilding> CityManager::FindBuilding(int blockId) {
    return mInstance ? mInstance->GetBaseBuildForBlockId(blockId) : nullptr;
}

Handle<SceneObject> CityManager::GetBuildingObj(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    return land ? &land->Owner() : nullptr;
}

void CityManager::CreateBuilding(int blockId, const BuildingRow& row, bool /*isCreate*/, bool isInstant) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    if (!land || !type) return;
    land->Clear();
    const auto skin = type->GetID() == BuildType::Assembly ? Model<TitanModel>()->GetCurTitanSkinData() : nullptr;
    auto model = skin ? land->Place(skin->GetCityModel(), AssetManager::BuildingModle_path) : nullptr;
    if (!model) model = land->Place(type->GetModel(), AssetManager::BuildingModle_path);
    if (!model) return;
    const auto building = model->GetComponent<BaseBuilding>();
    if (!building) {
        model->DestroyNow();
        return OvrenDebug::LogError(type->GetModel() + ":is no BaseBuilding on build");
    }
    building->blockId = blockId;
    building->ShowPartsOf(row->GetLevel());
    land->isLock = false;
    land->baseBuilding = building;
    isInstant ? building->InstantBuild(type->GetID()) : building->ShowLevelNum();
    land->CheckBuildingUpgradeStatus();
}

// Places a board on an open block without a building, to show that something can be built there.
void CityManager::CreateTileBlock(int blockId) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    if (!land || !land->IsEmpty() || !Model<BuildingInfoModel>()->IsUnLockBlockId(blockId)) return;
    if (blockId < kFirstFreeBlock || blockId > kLastMineBlock) return;
    land->Place(blockId < kFirstMineBlock ? "MainMap_mod_base_board_01" : "MainMap_mod_base_board_02",
                AssetManager::BuildingTileModle_path);
}

void CityManager::DestroyBuilding(const Value& blockId) {
    const auto land = GetMainPlainLandByBlockId(blockId.As<int>());
    if (!land) return;
    land->Clear();
    land->ShowLevelNum(false);
    land->SetUpgradeModelStatus(false);
    CreateTileBlock(land->blockId);
}

void CityManager::CheckExpandVisible(const Ovren::GDS::BuildingType& type, SceneObject& object) {
    if (Model<BuildingInfoModel>()->GetShipLevel() < type.GetAppearShipLevel()) object.SetActive(false);
}

void CityManager::HealCancel(int blockId) {
    if (const auto building = GetBaseBuildForBlockId(blockId)) building->HealCancel();
}

bool CityManager::IsCollectByBlockId(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return land && row && MainPlainLand::IsGetResource(blockId, row->GetType());
}

// Shows what is collected from a mine. While that is still shown, does nothing: a shake of the device collects from all
// mines again and again, and the later amounts are 0.
void CityManager::PlayResourceCollectAnimation(int blockId, int amount) {
    if (Model<JobModel>()->GetJobOperationByBlockId(blockId)) return;
    const auto mine = Cast<ResourceBuild>(GetBaseBuildForBlockId(blockId));
    if (mine && !mine->IsBeingEmptied()) mine->PlayAnimation(amount);
}

// ---- Areas that are not open yet

Handle<SceneObject> CityManager::AnchorOf(const Area& area) const {
    const auto place = static_cast<size_t>(area->GetUnlockID());
    return place < lockBlockPosition.size() ? lockBlockPosition[place] : nullptr;
}

Handle<BlockStatus> CityManager::GetBlockStatus(int blockId) const {
    const Area area = BlockButtonModel::GetUnlockTableDataForBlockId(blockId);
    const auto found = area ? blockStatusDict.find(area->GetId()) : blockStatusDict.end();
    return found == blockStatusDict.end() ? nullptr : found->second;
}

void CityManager::CityBuildPedestal(int unlockId, const std::vector<int32_t>& blockIds) {
    for (const int block : blockIds) {
        CreateTileBlock(block);
        if (const auto land = GetMainPlainLandByBlockId(block)) land->isLock = false;
    }
    if (const auto barrier = blockStatusDict.extract(unlockId); barrier && barrier.mapped())
        barrier.mapped()->ShowUnlockAnimation();
}

void CityManager::OpenAreas() {
    const auto isOpen = [](int block) { return Model<BuildingInfoModel>()->IsUnLockBlockId(block); };
    for (const Area& area : lockTables)
        if (blockStatusDict.contains(area->GetId()) && std::ranges::all_of(area->GetIncludeLand(), isOpen))
            CityBuildPedestal(area->GetId(), area->GetIncludeLand());
}

void CityManager::UpdateLockBlockStatus() {
    for (const auto& [id, barrier] : blockStatusDict)
        if (barrier) barrier->UpdateStatus();
}

void CityManager::ShowLockModel() {
    for (const Area& area : lockTables)
        if (const auto anchor = AnchorOf(area))
            anchor->SetActive(Model<BuildingInfoModel>()->GetShipLevel() >= area->GetAppearShipLevel());
}

void CityManager::HideLockModel() {
    for (const Area& area : lockTables)
        if (const auto anchor = AnchorOf(area)) anchor->SetActive(false);
}

// ---- Bubbles

Handle<BuildingTips> CityManager::GetBlockTips(int blockId) {
    Handle<BuildingTips>& tips = blockTips[blockId];
    if (tips) return tips;
    tips = OvrenObjectPool::Spawn<BuildingTips>("BuildingBubble", "Prefab2/", UIManager::GetHUDRoot());
    if (tips) tips->blockId = blockId;
    return tips;
}

BuildTipsStatus CityManager::GetBuildTipsStatusByBlockId(int blockId) const {
    const auto building = GetBaseBuildForBlockId(blockId);
    return building ? building->GetTipsStatus() : BuildTipsStatus::None;
}

void CityManager::InitBuildTipsForBlockId(const Value& blockId) {
    const auto land = GetMainPlainLandByBlockId(blockId.As<int>());
    if (!land || !land->baseBuilding) return;
    land->baseBuilding->InitBuildTipsData();
    land->CheckBuildingUpgradeStatus();  // updates the upgrade sign: a job on the block may have begun or ended
}

void CityManager::InitBuildingTips(int buildType) {
    InitBuildTipsForBlockId(Model<BuildingInfoModel>()->GetBlockIdByType(buildType));
}

void CityManager::InitEventSquareTips() { InitBuildingTips(BuildType::EventSquare); }

void CityManager::RefreshAllBuildTips() {
    for (const auto& land : plainLands) InitBuildTipsForBlockId(land->blockId);
}

void CityManager::RecycleBuildingTips(const Value& blockId) {
    Model<BuildingInfoModel>()->DoSameBuildAction(blockId.As<int>(), [this](int block) {
        if (const auto building = GetBaseBuildForBlockId(block)) building->RecycleTips();
    });
}

void CityManager::InitBuildTip(bool showCityUI) {
    for (const auto& land : plainLands)
        if (land->baseBuilding && land->baseBuilding->buildingTips)
            land->baseBuilding->buildingTips->ShowCityUI(showCityUI);
}

// ---- The fleet

void CityManager::CalTroopShipCount() {
    const auto troops = Model<TroopModel>();
    totalTroopShipCount = troops ? ShipsFor(troops->GetAllTroops()) : 0;
    size_t count = troopShipIndex = GetTransportTroopShips().size();
    for (; count < totalTroopShipCount; ++count) InitTroopShipModel();
    for (; count > totalTroopShipCount; --count) GetLastTransportTroopShip()->DestoryShip();
}

void CityManager::InitTroopShipModel() {
    if (troopShipIndex < std::min(totalTroopShipCount, troopShips.size()))
        troopShips[troopShipIndex++]->InitTroopShipModel();
}

std::vector<Handle<TransportTroopShip>> CityManager::GetTransportTroopShips() const {
    std::vector<Handle<TransportTroopShip>> ships(troopShips.rbegin(), troopShips.rend());
    std::erase_if(ships, [](const auto& place) { return !place->HasShip(); });
    return ships;
}

Handle<TransportTroopShip> CityManager::GetLastTransportTroopShip() const {
    const auto ships = GetTransportTroopShips();
    return ships.empty() ? nullptr : ships.front();
}
