// The part of NewPlayerGuide for the steps that point at plots of the city, at their bubbles and at the ring of
// buttons.
#include "app/App.h"
#include "app/SceneName.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainPlainLand.h"
#include "core/OvrenDebug.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/GuideStepKind.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "gds/BuildingLevel.h"
#include "gds/InitialGuide.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

namespace {

// Seconds until a building's bubble or ring of buttons stands still; seconds from the end of a job to the next step.
constexpr double kBubbleSettles = 0.2, kRingSettles = 0.2, kAfterJob = 0.5;

// Returns whether the first building of this type is still being built. With a slow connection, that may take longer
// than the previous steps have waited.
bool IsFirstBeingBuilt(int buildType) {
    const auto buildings = Model<BuildingInfoModel>();
    return buildings->GetBlockIdByType(buildType) < 1 && buildings->GetCreatingJob(buildType);
}

// Returns whether something can be taken from the plot. A tap then takes it, and the ring of buttons doesn't open.
bool HasSomethingToTake(int blockId) {
    const BuildStatusType status = Model<BuildingInfoModel>()->GetBuildStatuForBlockId(blockId);
    return status == BuildStatusType::Recruiting || status == BuildStatusType::Healing ||
           status == BuildStatusType::Collect;
}

}  // namespace

// ---- Pointing at plots

bool NewPlayerGuide::ChoosePlot(int blockId) {
    // If a window still covers the main screen, for example because its request was refused, closes it.
    if (!UIManager::CurrentUI()) UIManager::CloseAllUi(false);
    plainLand = CityManager::FindLand(blockId);
    if (plainLand) return true;
    OvrenDebug::Log(fmt::format("{}:blockId is not existence!", blockId));
    CheckFindNullTimes();
    return false;
}

bool NewPlayerGuide::ChoosePlotOfType(int buildType) {
    return !IsFirstBeingBuilt(buildType) && ChoosePlot(Model<BuildingInfoModel>()->GetBlockIdByType(buildType));
}

// Flies the camera to this position, then calls `arrived`. Does nothing if the camera is already flying: a second
// flight would break off the first one, which would then count as finished.
void NewPlayerGuide::FlyTo(Vector3 position, Action arrived) {
    if (std::exchange(isFlying_, true)) return;
    const auto land = [this, arrived] {
        isFlying_ = false;
        if (plainLand) arrived();
    };
    plainLand->GuideClickBlock(position, InThisStep(land), 1);
}

void NewPlayerGuide::FindBuilding(int buildType, const std::string& uiName) {
    if (!IsFirstBeingBuilt(buildType))
        FindBuildByLockId(uiName, Model<BuildingInfoModel>()->GetBlockIdByType(buildType));
}

void NewPlayerGuide::SelectBlock(int blockId, const std::string& uiName) { FindBuildByLockId(uiName, blockId); }

void NewPlayerGuide::FindBuildByLockId(const std::string& uiName, int blockId) {
    if (App::GetGameMode() == GameMode::World)
        return UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld);
    if (!ChoosePlot(blockId)) return;
    CheckJobOnBuild(blockId, [land = plainLand] { land->OnClickBlock(); });
    FlyTo(plainLand->GetObjectPosition(), [this, uiName] {
        currentUIName = uiName;
        OfferTapAt(plainLand->GetObjectPosition());
        StopCheckAuto();
        CallAfter(kBubbleSettles, InThisStep([this] { WaitCheckTips(); }));
    });
}

// Lays the tutorial pointer's invisible `AnotherButton` over this position. A tap on it counts as a tap on the plot.
void NewPlayerGuide::OfferPlotAt(Vector3 position) {
    guideManager->UseNathorUiButton(position, {plainLand, &MainPlainLand::OnClickBlock});
    AddClickArea(&guideManager->GetGuideTextDesc()->AnotherButton->Owner());
}

void NewPlayerGuide::WaitCheckTips() {
    const auto building = plainLand ? plainLand->baseBuilding : nullptr;
    if (building && building->buildingTips) OfferPlotAt(building->buildingTips->Owner().Child(0)->Position());
}

void NewPlayerGuide::WaitCheckLand() {
    if (plainLand) OfferPlotAt(TransformUiPosition(plainLand->Owner().Position()));
}

// Lets a tap finish the step, after calling `action`. If a job is running on the plot, the step also ends when the job
// is done.
void NewPlayerGuide::CheckJobOnBuild(int blockId, Action action) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    const int64_t remaining = job ? job->TimeLeft() : 0;
    if (remaining > 0) {
        isHadSave = false;
        ButtonFinish(static_cast<double>(remaining) + kAfterJob);
    }
    if (!action) return FinishOnTap();
    clickFinishHandler = [this, blockId, remaining, action] {
        const auto next = currentStepNum + 1 < std::ssize(stepArray)
                              ? InitialGuideManager::Instance()->GetDataByID(stepArray[currentStepNum + 1])
                              : nullptr;
        const bool isRingNext = next && next->GetTypeGroup() == static_cast<int>(GuideStepKind::RingButton);
        // If the tap takes something from the plot, the ring of buttons doesn't open. So the next step, which points
        // into the ring, has to be skipped. That happens by ending the step twice, here and in ClickButtonFinish.
        if (isRingNext && remaining < 1 && HasSomethingToTake(blockId)) SaveStep(0);
        action();
        ClickButtonFinish();
    };
}

void NewPlayerGuide::FindBuildingButton(const std::string& name, int blockId) {
    const CityManager* city = CityManager::GetInstance();
    if (!city) return CheckFindNullTimes();
    const auto ring = city->GetFanPopup();
    if (!ring->IsShow()) return ring->Owner().SetActive(true);
    const auto button = ring->FindButton(name);
    if (!button) {
        OvrenDebug::Log(fmt::format("{}cannot find the uiName：{}", guide->GetID(), name));
        return CheckFindNullTimes();
    }
    CheckJobOnBuild(blockId, nullptr);
    StartRoutine(InitUIEffect(Vector3(0), &button->btn->Owner(), button->contentTF, kRingSettles));
    StopCheckAuto();
}

// ---- Pointing at the bubbles of buildings

void NewPlayerGuide::PointAtBubble(const BaseBuilding& building) {
    SceneObject& bubble = building.buildingTips->Owner();
    StartRoutine(InitUIEffect(bubble.Child(0), &bubble, nullptr, 0));
    StopCheckAuto();
}

void NewPlayerGuide::CollectResource(int buildType) {
    if (Model<BuildingInfoModel>()->GetBlockIdByType(buildType) < 1 || !ChoosePlotOfType(buildType)) return;
    FlyTo(plainLand->Owner().Position(), [this] {
        guideManager->CutBlockId = plainLand->blockId;
        const auto mine = plainLand->baseBuilding;
        if (mine) mine->InitBuildTipsData();
        if (mine && mine->buildingTips) PointAtBubble(*mine);
        CallAfter(kBubbleSettles, InThisStep([this] { WaitCheckLand(); }));
    });
}

void NewPlayerGuide::ClickBuildingTips(int buildType) {
    if (!ChoosePlotOfType(buildType)) return;
    FlyTo(plainLand->Owner().Position(), [this] {
        if (!Model<JobModel>()->GetJobOperationByBlockId(plainLand->blockId)) return SaveStep(0);
        const auto building = plainLand->baseBuilding;
        if (!building) return;
        if (!building->buildingTips) return CheckFindNullTimes();
        building->buildingTips->ShowFreeUpTips();
        PointAtBubble(*building);
        CheckJobOnBuild(plainLand->blockId, nullptr);
        CallAfter(kBubbleSettles, InThisStep([this] { WaitCheckLand(); }));
    });
}

void NewPlayerGuide::ClickTipsForTrainTroop(int buildType) {
    if (!ChoosePlotOfType(buildType)) return;
    CityManager::GetInstance()->GetFanPopup()->Hide(/*instant=*/false);
    FlyTo(plainLand->Owner().Position(), [this] {
        const auto barracks = plainLand->baseBuilding;
        if (!barracks) return;
        if (!barracks->buildingTips || !barracks->buildingTips->Owner().IsActive()) return CheckFindNullTimes();
        barracks->buildingTips->ShowFinishTraining(plainLand->blockId, barracks->Owner().Position());
        PointAtBubble(*barracks);
        CallAfter(kBubbleSettles, InThisStep([this] { WaitCheckLand(); }));
    });
}

// ---- Returning to the city

void NewPlayerGuide::MoveToCityMap() {
    if (App::GetGameMode() == GameMode::City) return CompleteCurrentStep();
    waitClickTime = 1;
    StopCheckAuto();
    UIManager::LoadSceneForName(SceneName::MainPlain, InThisStep([this] { ClickButtonFinish(); }));
}
