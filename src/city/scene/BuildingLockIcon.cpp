#include "city/scene/BuildingLockIcon.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/OverScene.h"
#include "city/scene/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(BuildingLockIcon, icon, ClickLockIcon)

namespace {

constexpr int kNeverOpens = 99;

Ref<Ovren::GDS::BuildingType> TypeOn(int blockId) {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
}

bool IsShipTooSmall(const Ovren::GDS::BuildingType& type) {
    return Model<BuildingInfoModel>()->GetShipLevel() < type.GetUnlockLV();
}

}  // namespace

void BuildingLockIcon::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::ShipUpgradeFinish, this, &BuildingLockIcon::InitLockIcon);
}

void BuildingLockIcon::InitData(int blockId, Vector3 place) {
    bid = blockId;
    tarPosition = place;
    OnLateFrame();
    InitLockIcon();
}

void BuildingLockIcon::InitLockIcon() {
    const auto type = TypeOn(bid);
    if (!type || Model<BuildingInfoModel>()->GetUnlockStateByBuildType(type->GetID())) return Owner().DestroyNow();
    isLock = IsShipTooSmall(*type);
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(isLock ? "ballontips_lock" : "ballontips_unlock",
                                                                  AssetManager::Atlas_CityTips));
}

void BuildingLockIcon::OnLateFrame() {
    PlaceOverScene(Owner(), tarPosition);
    Owner().SetLocalScale(Vector3(SignScale()));
}

void BuildingLockIcon::ClickLockIcon() {
    const auto type = TypeOn(bid);
    if (!type || Model<BuildingInfoModel>()->IsSwapBuildingState) return;
    OvrenUtils::PlayClickPopSfx(bid);
    if (TellWhatOpens(type->GetID())) {
        if (OvrenTaskManager::IsInGuide()) OvrenTaskManager::Instance()->StopTask();
        return;
    }
    if (ShowWhatComesFirst(type->GetUnlockPreBuild())) return;
    Model<BuildingInfoModel>()->UnlockBuilding(bid, type->GetID());
    UIManager::ShowNoticeByLangueKey("Tips.BuildingOpened", {Word(type->GetName())});
    Model<PlayerInfoModel>()->IsStartGuideByUnlockBuild(type->GetID());
    Owner().DestroyNow();
}

bool BuildingLockIcon::TellWhatOpens(int buildType) {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    if (!type || !IsShipTooSmall(*type)) return false;
    const int level = type->GetUnlockLV();
    UIManager::ShowNoticeByLangueKey(level == kNeverOpens ? "BuildingNotOpen" : "Tips.UnlockLV", {level});
    return true;
}

bool BuildingLockIcon::ShowWhatComesFirst(int buildType) {
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(buildType);
    const auto land = CityManager::GetInstance()->GetMainPlainLandByBlockId(block);
    if (!land || !land->IsLockedState()) return false;
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    UIManager::ShowNoticeByLangueKey("Tips.UnlockPrepareBuildFirst", {Word(type->GetName())});
    const auto camera = ZNRtsCameraController::Instance();
    camera->FocusAtLocation(land->GetObjectPosition(), camera->GetDistanceForCamera(), 1,
                            /*interruptCurrentTween=*/true, /*clamped=*/false, {}, true);
    return true;
}
