#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainChooseState.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/content/Template.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr double kSecondTap = 0.5;  // sooner, it is the same tap
constexpr Vector3 kMiddle{0, 1.5f, 0};
constexpr int kFirstSmallBlock = 101;

void OfferBuildings(int blockId) {
    if (Model<BuildingInfoModel>()->GetCreateBuildList(blockId).empty())
        return UIManager::ShowNoticeByLangueKey("Tips.NoNewBuilding");
    UIManager::OpenMenuUI(UIName::UI_ChooseBuilding_win, {MakeRef<CreateBuildingUIEntity>(blockId)});
}

}  // namespace

void MainPlainLand::TapBuilding() {
    if (blockId == kShipBlock) StartRoutine(OvrenLocalEventLogManager::RecordFPS("cityFPS"));
    if (!baseBuilding && !Model<JobModel>()->GetJobOperationByBlockId(blockId)) return OfferBuildings(blockId);
    if (lastClickTime_ > 0 && Clock::RealTime() - lastClickTime_ < kSecondTap) return;

    const auto ring = FanPopup::Instance();
    const auto camera = ZNRtsCameraController::Instance();
    if (ring->IsShow() && ring->TargetBlockId() == blockId) {
        lastClickTime_ = 0;
        ring->Hide();
        if (camera) camera->FocusAtLocation(GetObjectPosition(), camera->GetDistanceForCamera());
        return;
    }
    ShowFanPopButton();
    lastClickTime_ = Clock::RealTime();
}

void MainPlainLand::ShowSwapMark(SwapMark mark) {
    if (swapMark_) swapMark_->DestroyNow();
    swapMark_ = nullptr;
    if (baseBuilding) baseBuilding->Owner().SetActive(mark != SwapMark::Moving);
    ShowLevelNum(mark == SwapMark::None);
    if (mark == SwapMark::None) return;
    const auto model = AssetManager::Instance()->LoadPrefab(
        fmt::format("ef_Mod_BuildingMovement_{}_{}", mark == SwapMark::Target ? "Green" : "Red",
                    blockId < kFirstSmallBlock ? 'L' : 'S'),
        AssetManager::Art_ModelEffect_Path);
    if (model) swapMark_ = model->Instantiate(&Owner());
}

void MainPlainLand::ShowFanPopButton() {
    const auto row = BlockButtonModel::GetBuildingOn(blockId);
    const auto type = row ? BuildingInfoModel::GetBuildingTypeForId(row->GetType()) : nullptr;
    if (!type) return;
    const auto model = Model<BlockButtonModel>();
    FanPopup::InitInfo info{blockId, type->GetName(), type->GetSmallIcon(), {}};
    const BuildStatusType status = Model<BuildingInfoModel>()->GetBuildStatuForBlockId(blockId);
    for (const auto& button : model->GetBuildButtonForType(type->GetID(), status, blockId))
        info.buttons.push_back({button->GetID(), button->GetName(), button->GetIcon(),
                                model->GetClickBuildButtonList(button->GetID(), blockId)});
    if (info.buttons.empty()) return;

    const auto ring = FanPopup::Instance();
    ring->RegisterFollowTarget(&Owner(), kMiddle);
    ring->Init(info);
    AudioManager::PlaySfx(type->GetClickMedia());
    ring->Show();
    MainChooseState::ClearChooseState();
    Model<BuildingInfoModel>()->DoSameBuildAction(blockId, [](int block) {
        const auto land = CityManager::GetInstance()->GetMainPlainLandByBlockId(block);
        if (land) MainChooseState::ShowChooseState(*land->BuildingNode);
    });
}
