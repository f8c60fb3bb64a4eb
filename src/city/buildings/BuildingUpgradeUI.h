#pragma once
#include "city/screen/PricedOrder.h"
#include "gds/BuildingLevel.h"
#include "ui/windows/BaseUI.h"

class BuildingUpgradeRssCell;
class LoopScrollRect;
class OvrenButton;
class PreBuildingCell;
namespace Ovren::GDS {
class Milepost;
}

// The window in which the player builds on an empty block or upgrades a building. It shows results, conditions, costs,
// and the price of finishing at once. The building stays visible beside the window.
class BuildingUpgradeUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the block, id of the level to reach]
    void OnResume() override;
    void OnExit() override;

    void Upgrade(bool isInstant);
    bool IsFinishingFree() const { return IsOffering() && moneyNum == 0; }
    void ClickNotEnoughRes(int resType);
    void ClickNotEnoughItem();
    void ClickWorkJob();
    void ClickVipJob();
    // Returns the job of the builders who are at work on a required building, or nothing.
    static Ref<JobOperation> FindPreBuildJob(int buildLevelId);
    static void GoToPreBuild(int buildLevelId);  // leads to the missing building, or offers to speed up its job
    void GotoPreBuilding0() { GoToPreBuild(preConditions.at(0)); }
    void GotoPreBuilding1() { GoToPreBuild(preConditions.at(1)); }
    void GoToMilestones();

private:
    BOUND(BuildingUpgradeUI)
    using BuildingRow = Ref<Ovren::GDS::BuildingLevel>;

    // ---- Showing the upgrade (BuildingUpgradeUI.cpp)
    void InitData();
    void FollowPlot();
    void RefreshPanel();
    void InitResultScollViewData();
    bool ShowMissingBuildings();
    void InitConditionData();
    PricedOrder GetOrder() const { return {UpgradeCost::Of(*nextLevelData), nt}; }
    int GetMoney(bool isInstant) const { return GetOrder().GetMoney(isInstant); }
    bool MayFinishNow() const;
    bool IsOffering() const;
    void ShowQueues();
    void RefreshConditionItem(Handle<BaseItemData> cell);
    void HideHudRoot();
    void TellQueueIsFull();
    void RefreshShipLimit();
    void ShowNextMilestone(const Ref<Ovren::GDS::Milepost>& row);  // hides its bar if `row` is nothing
    void ShowPreview();
    void HidePreview();

    // ---- From the tap to the answer (BuildingUpgradeUIRequests.cpp)
    void UpgradeBtn(bool isInstant);
    void OfferSecondQueue(const char* question);
    void CheckCreat(bool isInstant);
    const char* GetWarning() const;
    bool IsCreate() const;
    void UpgradeBuild(bool isInstant);
    void SureToUpgradeBuild(bool isInstant);
    template <class Request>
    void Send(const Request& request, bool isBlockNow, std::function<void()> done);
    // OnCreated and OnUpgradedNow run after the server has agreed, even if the window has closed meanwhile.
    static void OnCreated(Handle<BuildingUpgradeUI> self, int block, const BuildingRow& built, bool isInstant);
    static void OnUpgradedNow(Handle<BuildingUpgradeUI> self, int block, const BuildingRow& reached);

    Handle<Image> buildingIcon;
    Handle<Text> buildingName, ResultName;
    Handle<Text> noneBuildGo;  // the building's description; shown if the level has no effects to list

    Handle<LoopScrollRect> resultScrollView;  // list of the values that the next level changes
    Handle<SceneObject> unlockGo;             // shown instead if a text says what the next level brings
    Handle<Text> unlockName, unlockVal;

    Handle<Text> TitleText;
    Handle<SceneObject> preBuildingRoot, levelUpGo;
    std::vector<Handle<PreBuildingCell>> li_preBuilding;
    std::vector<Handle<Button>> resBtns;  // costs of the upgrade, a button for each resource
    std::vector<Handle<Text>> resNums;
    Handle<Button> specialBtn;
    Handle<Image> specialIcon;
    Handle<Text> specialTxt;
    Handle<BuildingUpgradeRssCell> normalJob, vipJob;
    Handle<Text> timeTxt, serverLimit, limitGoalText, limitCount;
    Handle<Slider> limitGoal;  // what raises the ship's limit, and how much of it is done

    Handle<Button> finishNowBtn;
    Handle<OvrenButton> startFinishBtn;
    Handle<Image> moneyIcon;
    Handle<Text> finishNowTxt, upgradeNowTxt, UpgradeDesc;
    Handle<SceneObject> freeFace;  // makes finishing at once the green button while it is free

    int blockID = 0, buildingLevelId = 0;
    BuildingRow currentLevelData;  // table row of the building's present level; nothing while the block is empty
    BuildingRow nextLevelData;
    int nt = 0;        // seconds that the upgrade takes
    int moneyNum = 0;  // diamonds for finishing the upgrade at once, as the button says
    std::vector<int> preConditions;
    Handle<SceneObject> buildModelGo;
    Handle<SceneObject> emptyPlot_;  // the empty block's board; hidden while the preview of the building stands there

    bool isWaiting_ = false;  // whether the answer to an order is still missing
    double lastInstantClick_ = -10;
};
