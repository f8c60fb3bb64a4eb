#include "city/scene/CityManager.h"

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/ResourceBuild.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Template.h"
#include "engine/motion/ClipPlayer.h"
#include "gds/MainPlainExpand.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(CityManager, BoardGroup)

namespace {

constexpr double kCalm = 1;  // seconds after the last block, until the rest of the game hears that the city stands
constexpr int kFirstFreeBlock = 20, kFirstMineBlock = 100;
constexpr double kBarrierGoes = 2;  // seconds

// Where the player wanted to go when he left his battle.
void GoOnAfterBattle() {
    const auto campaign = Model<ChapterModel>();
    if (!campaign) return;
    const std::pair<bool*, std::string_view> ways[] = {{&campaign->StarBattleFlag, UIName::UI_Expedition},
                                                       {&campaign->IsRecruteHero, UIName::UI_Gacha},
                                                       {&campaign->IsHeroLevelUp, UIName::UI_HeroList},
                                                       {&campaign->IsOpenTech, ""}};
    const auto way = std::ranges::find_if(ways, [](const auto& one) { return *one.first; });
    if (way == std::end(ways)) return;
    *way->first = false;
    if (!way->second.empty()) UIManager::OpenMenuUI(way->second);
}

}  // namespace

// ---- Filling the city

void CityManager::OnCreate() {
    instance_ = this;
    BecomeCurrent();
    App::SetGameMode(GameMode::City);
    const auto listen = [this](EventName name, auto operation) {
        OvrenEventManager::RegisterMessage(name, this, operation);
    };
    listen(EventName::RefreshBuildTips, &CityManager::InitBuildTipsForBlockId);
    listen(EventName::RecycleTips, &CityManager::RecycleBuildingTips);
    listen(EventName::RecycleBuilding, &CityManager::DestroyBuilding);
    listen(EventName::MainPlainExpandFinish, &CityManager::ShowLocks);
    listen(EventName::MainPlainExpandHideObjs, &CityManager::HideLocks);
    listen(EventName::ShipUpgradeFinish, &CityManager::CelebrateShip);
    listen(EventName::RefreshLanguageData, &CityManager::RenewMainScreen);
    lands_ = BoardGroup->GetComponentsInChildren<MainPlainLand>(true);
    OvrenLocalEventLogManager::RecordEvent("100220");
}

void CityManager::OnDestroy() {
    for (const auto& land : lands_)
        if (land && land->baseBuilding) land->baseBuilding->RecycleTips();
}

void CityManager::OnFrame() {
    if (isFinished_) return;
    if (nextLand_ < lands_.size()) return FillNext();
    Finish();
}

// The blocks in view first fill in one frame each; the eye follows them.
void CityManager::FillNext() {
    const Handle<MainPlainLand> land = lands_[nextLand_++];
    landOfBlock_[land->blockId] = land;
    Guarded(*this, "a block of the city", [&] { PlaceFirst(land); });
}

void CityManager::PlaceFirst(const Handle<MainPlainLand>& land) {
    const auto buildings = Model<BuildingInfoModel>();
    const int block = land->blockId;
    land->isLock = !buildings->IsUnLockBlockId(block);
    if (const auto row = buildings->GetBuildingDataForBlockId(block)) {
        const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
        const bool isVisible = type && buildings->GetShipLevel() >= type->GetAppearShipLevel();
        if (isVisible) CreateBuilding(block, row);
        buildings->RefreshLevelData(block);
    } else if (const auto job = Model<JobModel>()->GetJobOperationByBlockId(block)) {
        if (const auto target = BuildingLevelManager::Instance()->GetDataByID(job->id)) CreateBuilding(block, target);
    } else {
        CreateTileBlock(block);
    }
}

void CityManager::Finish() {
    isFinished_ = isHudReady_ = true;
    Model<BuildingInfoModel>()->CheckAllBuildingUpgradeStatus();
    ShowLocks();
    OpenMainScreen();
    GoOnAfterBattle();
    NpcPatrolTeam();
    CallAfter(kCalm, [] { OvrenEventManager::SendMessage(EventName::Load_FinishCity); });
}

void CityManager::OpenMainScreen() {
    if (!UIManager::Instance()) return;
    UIManager::OpenMenuUI(UIName::UI_TopBar);
    UIManager::OpenMenuUI(UIName::UI_City);
}

// The people and carts on the streets.
void CityManager::NpcPatrolTeam() {
    const auto team =
        AssetManager::Instance()->LoadPrefab("Cha_npc_01_loading6", AssetManager::ArtResDelayLoading_Path);
    if (team) team->Instantiate();
}

// In another language.
void CityManager::RenewMainScreen() {
    UIManager::CloseAllUi(/*closeNow=*/true);
    if (const auto screen = UIManager::GetCurrentUI()) screen->Owner().DestroyNow();
    OpenMainScreen();
}

// A larger plain lets the camera go further.
void CityManager::ChangeCameraSpaceLimit() {
    const auto camera = ZNRtsCameraController::Instance();
    const auto first = MainPlainExpandManager::Instance()->GetDataByID(1);
    if (!camera || !first) return;
    if (Model<BuildingInfoModel>()->GetShipLevel() >= first->GetShipLevel())
        camera->SetSpaceLimit({-35, -27, 0}, {35, 38, 0});
    else
        camera->SetSpaceLimit({-20, -17, 0}, {15, 25, 0});
}

// ---- Blocks

Handle<MainPlainLand> CityManager::GetMainPlainLandByBlockId(int blockId) const {
    const auto found = landOfBlock_.find(blockId);
    return found == landOfBlock_.end() ? nullptr : found->second;
}

Handle<BaseBuilding> CityManager::GetBaseBuildForBlockId(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    return land ? land->baseBuilding : nullptr;
}

void CityManager::CreateBuilding(int blockId, const BuildingRow& row, Look look) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    if (!land || !type) return;
    const auto model = land->Place(type->GetModel(), AssetManager::BuildingModle_path);
    if (!model) return;
    land->isLock = false;
    land->baseBuilding = model->GetOrAddComponent<BaseBuilding>();
    land->baseBuilding->Init(blockId, row);
    if (look == Look::JustFinished) land->baseBuilding->InstantBuild();
    land->ShowLevelNum(true);
    land->CheckBuildingUpgradeStatus();
}

// An open block without a building shows that something can be built there.
void CityManager::CreateTileBlock(int blockId) {
    const auto land = GetMainPlainLandByBlockId(blockId);
    if (!land || !Model<BuildingInfoModel>()->IsUnLockBlockId(blockId) || blockId < kFirstFreeBlock) return;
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

// ---- Areas that are not open yet

bool CityManager::IsLandLocked(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    return land && land->isLock;
}

void CityManager::UpdateLockBlockStatus() {
    ShowLocks();
    Model<BuildingInfoModel>()->FixBuildingModels();
}

// Nothing stands in the way of the flight over new land.
void CityManager::HideLocks() {
    for (const auto& land : lands_)
        if (land->isLock) land->Clear();
}

// Of each area one block carries the lock, and only when the main ship can soon open it.
void CityManager::ShowLocks() {
    ChangeCameraSpaceLimit();
    std::set<int> shown;
    for (const auto& land : lands_) {
        if (!land->isLock) continue;
        const auto area = BlockButtonModel::GetUnlockTableDataForBlockId(land->blockId);
        const bool isNear = area && Model<BuildingInfoModel>()->GetShipLevel() >= area->GetAppearShipLevel();
        if (!isNear || !shown.insert(area->GetId()).second) {
            land->Clear();
            continue;
        }
        if (land->IsEmpty()) land->Place(area->GetModel(), AssetManager::BuildingModle_path);
        const bool isReady = Model<BuildingInfoModel>()->GetShipLevel() >= area->GetUnlockLevel();
        for (const auto& [part, isShown] : {std::pair("ready", isReady), {"closed", !isReady}})
            if (const auto lights = land->Owner().FindInside(part)) lights->SetActive(isShown);
    }
}

void CityManager::OnLockedLand(int blockId) {
    const auto area = BlockButtonModel::GetUnlockTableDataForBlockId(blockId);
    if (!area) return;
    if (Model<BuildingInfoModel>()->GetShipLevel() < area->GetUnlockLevel())
        UIManager::ShowNoticeByLangueKey("Tips.BuildingLock", {area->GetUnlockLevel()});
    else
        UIManager::OpenMenuUI(UIName::UI_UnlockBlock, {blockId});
}

void CityManager::OpenArea(const Ovren::GDS::UnlockTable& area) {
    for (const int block : area.GetIncludeLand()) {
        const auto land = GetMainPlainLandByBlockId(block);
        if (!land) continue;
        land->isLock = false;
        if (const auto barrier = land->Release()) OpenBarrier(barrier);
        CreateTileBlock(block);
    }
}

// It goes while the new plot is there already.
void CityManager::OpenBarrier(const Handle<SceneObject>& barrier) {
    if (const auto effect = barrier->FindChild("unlockEffect")) effect->SetActive(true);
    if (const auto clips = barrier->GetComponent<ClipPlayer>()) clips->Play("open");
    barrier->DestroyAfter(kBarrierGoes);
}

// ---- Bubbles and marks

void CityManager::InitBuildTipsForBlockId(const Value& blockId) {
    const auto land = GetMainPlainLandByBlockId(blockId.As<int>());
    if (!land || !land->baseBuilding) return;
    // A job that has ended may have raised the building.
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(land->blockId);
    const bool isBusy = bool(Model<JobModel>()->GetJobOperationByBlockId(land->blockId));
    if (row && !isBusy && Model<BuildingInfoModel>()->IsUpgradePlot(land->blockId)) {
        Model<BuildingInfoModel>()->RefreshLevelData(land->blockId);
        return CreateBuilding(land->blockId, row, Look::JustFinished);
    }
    land->baseBuilding->InitBuildTipsData();
    land->CheckBuildingUpgradeStatus();
}

void CityManager::RecycleBuildingTips(const Value& blockId) {
    Model<BuildingInfoModel>()->DoSameBuildAction(blockId.As<int>(), [this](int block) {
        if (const auto building = GetBaseBuildForBlockId(block)) building->RecycleTips();
    });
}

void CityManager::RefreshAllBuildTips() {
    for (const auto& land : lands_) InitBuildTipsForBlockId(land->blockId);
}

bool CityManager::IsCanUpgradeNow(int blockId) const {
    const auto land = GetMainPlainLandByBlockId(blockId);
    return land && land->IsCanUpgradeNow();
}

void CityManager::RefreshUpgradeMark(int blockId) {
    if (const auto land = GetMainPlainLandByBlockId(blockId)) land->CheckBuildingUpgradeStatus();
}

bool CityManager::IsCollectByBlockId(int blockId) const {
    const auto building = GetBaseBuildForBlockId(blockId);
    const BuildTipsStatus status = building ? building->GetTipsStatus() : BuildTipsStatus::None;
    return status == BuildTipsStatus::CollectResource || status == BuildTipsStatus::FullCollectResource;
}

void CityManager::PlayResourceCollectAnimation(int blockId, int amount) {
    if (Model<JobModel>()->GetJobOperationByBlockId(blockId)) return;
    if (const auto mine = Cast<ResourceBuild>(GetBaseBuildForBlockId(blockId))) mine->PlayAnimation(amount);
}
