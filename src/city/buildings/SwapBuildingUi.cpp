#include "city/buildings/SwapBuildingUi.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "net/ModelManager.h"

BIND(SwapBuildingUi)
TEMPLATES(SwapBuildingUi, "BuildingMove_Tips")

void SwapBuildingUi::InitUIData(const Values& parameters) {
    blockId = parameters[0].As<Ref<CreateBuildingUIEntity>>()->blockId;
    AddEventHandler(EventName::SwapBlockBuilding, &SwapBuildingUi::SwapBlockBuilding);
    RegisterHandler();

    mainScreen = SceneObject::FindComponent<City>();
    if (mainScreen) mainScreen->Owner().SetActive(false);  // it would cover plots
    const auto buildings = Model<BuildingInfoModel>();
    const CityManager* city = CityManager::GetInstance();
    for (const int block : buildings->GetSwapBuildingBlockIds(blockId))
        if (const auto land = city->GetMainPlainLandByBlockId(block)) lands.push_back(land);
    for (const auto& land : lands) land->ShowSwapMark(MainPlainLand::SwapMark::Target);
    city->GetMainPlainLandByBlockId(blockId)->ShowSwapMark(MainPlainLand::SwapMark::Moving);
    buildings->IsSwapBuildingState = true;
    // What is finished meanwhile could no longer be moved as it was.
    if (Model<JobModel>()->GetJobOperationByBlockId(blockId)) CallEvery(1, &SwapBuildingUi::CallJobTime, 1);
}

void SwapBuildingUi::CallJobTime() {
    if (!Model<JobModel>()->GetJobOperationByBlockId(blockId)) CloseImmediate(false);
}

void SwapBuildingUi::SwapBlockBuilding(const Value& block) {
    const bool isTarget =
        std::any_of(lands.begin(), lands.end(), [&](const auto& land) { return land->blockId == block.As<int>(); });
    if (!isTarget || newBlockId > 0) return;
    newBlockId = block.As<int>();
    const auto buildings = Model<BuildingInfoModel>();
    buildings->CheckJobOnBuild(blockId);
    buildings->CheckJobOnBuild(newBlockId);
    buildings->SwapBlockBuilding(blockId, newBlockId, [self = Handle(this)] {
        if (self) self->SwapSuccess();
    });
}

void SwapBuildingUi::SwapSuccess() {
    CloseImmediate(false);
    const auto buildings = Model<BuildingInfoModel>();
    buildings->SwapBuildingNow(blockId);
    buildings->SwapBuildingNow(newBlockId);
    const auto camera = ZNRtsCameraController::Instance();
    const auto land = CityManager::GetInstance()->GetMainPlainLandByBlockId(newBlockId);
    if (camera && land) camera->FocusAtLocation(land->GetObjectPosition(), camera->GetDistanceForCamera());
}

void SwapBuildingUi::OnExit() {
    BaseUI::OnExit();
    if (mainScreen) mainScreen->Owner().SetActive(true);
    Model<BuildingInfoModel>()->IsSwapBuildingState = false;
    for (const auto& land : lands)
        if (land) land->ShowSwapMark(MainPlainLand::SwapMark::None);
    if (const auto city = CityManager::GetInstance())
        city->GetMainPlainLandByBlockId(blockId)->ShowSwapMark(MainPlainLand::SwapMark::None);
}
