#pragma once
#include "gds/BuildingLevel.h"
#include "ui/windows/BaseUI.h"

class OvrenButton;
namespace Msg {
struct Result;
}
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// Builds something on an empty block, or raises what stands there by a level: what that brings, what it needs, and what
// it costs to have it now. The building stays in view beside the window.
class BuildingUpgradeUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [block, row of the level to reach]
    void OnResume() override;
    void OnExit() override;

    void Upgrade(bool isInstant);

private:
    BOUND(BuildingUpgradeUI)
    using BuildingRow = Ref<Ovren::GDS::BuildingLevel>;

    // ---- What is seen (BuildingUpgradeUI.cpp)
    void InitData();
    void RefreshPanel();
    void InitResultScollViewData();
    std::vector<int> GetMissingBuildings() const;
    void InitConditionData();
    void RefreshQueues();
    void RefreshShipLimit();
    void ShowPreview();
    void HidePreview();

    // ---- From the tap to the answer (BuildingUpgradeUIRequests.cpp)
    void UpgradeNow();
    void UpgradeBtn();
    void OfferSecondQueue(const char* question);
    void CheckCreat(bool isInstant);
    const char* GetWarning() const;
    template <class Request>
    void Send(std::string_view route, const Request& request, void (BuildingUpgradeUI::*answered)(bool));
    void OnCreated(bool isInstant);
    void OnUpgraded(bool isInstant);

    Handle<Image> buildingIcon;
    Handle<Text> buildingName, ResultName;
    std::vector<Handle<BaseItemData>> li_result;
    Handle<Text> noneBuildGo;  // what the building is for, when no numbers tell it

    Handle<Text> TitleText;
    Handle<SceneObject> preBuildingRoot, levelUpGo;
    std::vector<Handle<BaseItemData>> li_preBuilding, li_cost, li_job;
    Handle<Text> timeTxt, serverLimit;

    Handle<Button> finishNowBtn;
    Handle<OvrenButton> startFinishBtn;
    Handle<Image> moneyIcon;
    Handle<Text> upgradeNowTxt, UpgradeDesc;

    int blockID = 0, buildingLevelId = 0;
    BuildingRow currentLevelData;  // nothing while the block is empty
    BuildingRow nextLevelData;
    int nt = 0;        // seconds that it takes
    int moneyNum = 0;  // what it costs to have it now
    size_t jobCount_ = 0;
    Handle<SceneObject> buildModelGo;

    bool isWaiting_ = false;  // for an answer
    double lastInstantClick_ = -10;
};
