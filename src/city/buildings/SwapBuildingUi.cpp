/*
 * Runs the move of a building from marking the possible blocks to showing the result. InitUIData
 * hides the main screen and sets the swap state in BuildingInfoModel; OnExit undoes the hiding,
 * the marks and the state flag, so every change made on opening needs its counterpart there. A
 * chosen block arrives as an event, goes out as an order, and SwapSuccess finishes the move even
 * without the window.
 */
#include "city/buildings/SwapBuildingUi.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "net/ModelManager.h"

BIND(SwapBuildingUi)

void SwapBuildingUi::InitUIData(const Values& parameters) {
    blockId = parameters[0].As<Ref<CreateBuildingUIEntity>>()->blockId;
    AddEventHandler(EventName::SwapBlockBuilding, &SwapBuildingUi::SwapBlockBuilding);

    mainScreen = SceneObject::FindComponent<City>();
    if (mainScreen) mainScreen->Owner().SetActive(false);  // hides the main screen, which would cover blocks
    const auto buildings = Model<BuildingInfoModel>();
    ShowCanMove(buildings->GetSwapBuildingBlockIds(blockId));
    buildings->IsSwapBuildingState = true;
    buildings->SwapBuildingType =
        BuildingInfoModel::GetBuildingTypeForId(buildings->GetBuildingDataForBlockId(blockId)->GetType())
            ->GetChangeType();
    // If the building's job ends meanwhile, the window closes, because the building that the player wanted to move has
    // changed.
    if (Model<JobModel>()->GetJobOperationByBlockId(blockId)) CallEvery(1, &SwapBuildingUi::CallJobTime);
}

void SwapBuildingUi::ShowCanMove(const std::vector<int>& blockIds) {
    // The building's own block gets a different mark and isn't put in lands; ClearSwapState adds
    // it later.
    CityManager::FindLand(blockId)->ShowCanNotMySelfMoveGo();
    lands.clear();
    for (const int block : blockIds)
        if (const auto land = CityManager::FindLand(block)) lands.emplace_back(land)->ShowCanMoveGo();
}

void SwapBuildingUi::CallJobTime() {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    // A job that has vanished and one whose time is up both count as ended.
    if (!job || job->TimeLeft() <= 0) CloseImmediate(false);
}

void SwapBuildingUi::SwapBlockBuilding(const Value& block) {
    // newBlockId is -1 until a block is chosen, so a second tap can't send another order. Block
    // ids below 1 are ignored.
    if (newBlockId != -1 || block.As<int>() < 1) return;
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = buildings->GetBuildingDataForBlockId(blockId);
    if (!row) return CloseImmediate(false);  // the building may have been torn down in the meantime
    // The id is read before the order goes out, while the building still stands on its old block.
    const int moved = row->GetID();
    newBlockId = block.As<int>();
    buildings->CheckJobOnBuild(blockId);
    buildings->CheckJobOnBuild(newBlockId);
    // The blocks are captured as values and the window as a handle, because the answer may come
    // after the window has closed.
    buildings->SwapBlockBuilding(blockId, newBlockId, [self = Handle(this), from = blockId, to = newBlockId, moved] {
        Model<BuildingInfoModel>()->WhenListed(to, moved, [=] { SwapSuccess(self, from, to); });
    });
}

void SwapBuildingUi::SwapSuccess(Handle<SwapBuildingUi> self, int from, int to) {
    for (const int block : {from, to}) Model<BuildingInfoModel>()->SwapBuildingNow(block);
    const auto camera = ZNRtsCameraController::Instance();
    if (const auto land = CityManager::FindLand(to))
        camera->FocusAtLocation(land->GetObjectPosition(), camera->GetDistanceForCamera());
    // The handle is empty if the window is already gone; the buildings and the camera are updated
    // regardless.
    if (self) self->CloseImmediate(false);
}

void SwapBuildingUi::OnExit() {
    CancelCall(&SwapBuildingUi::CallJobTime);
    if (mainScreen) mainScreen->Owner().SetActive(true);
    ClearSwapState();
    BaseUI::OnExit();
}

void SwapBuildingUi::ClearSwapState() {
    // Adds the building's own block so that one loop removes all marks. The exchange empties the
    // list before the loop, and the test inside skips blocks that no longer exist or weren't
    // found.
    lands.push_back(CityManager::FindLand(blockId));
    for (const auto& land : std::exchange(lands, {}))
        if (land) land->HideCanMoveGo();
    Model<BuildingInfoModel>()->IsSwapBuildingState = false;
}
