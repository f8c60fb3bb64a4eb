#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/screen/PricedOrder.h"
#include "city/tech/TechModel.h"
#include "core/OvrenUtils.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class TechRecommendInfo;

// A row in the list of a technology's costs. It can also show the job that keeps the laboratory busy.
class TechConditionCellInfo : public BuildingUpgradeRssCell {
private:
    BOUND(TechConditionCellInfo)
    void ShowJobName() override;
    std::string TimeLeftText(int seconds) const override;
};

// The window of a technology: what its next level brings, needs and costs, or how long the running research still
// takes.
class TechUpgradeDetailUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [TechModel::Tech]
    void OnResume() override;

    // Returns whether the window offers the next level, and reaching it at once costs nothing.
    bool IsFinishingFree() const { return IsOffering() && isFree; }

    void Upgrade();
    void UpgradeImmediate();
    void SpeddUp();  // finishes the research for free, asks allies to help, or offers items
    void CancleResearch();
    void ShowTips();  // opens the list of the technology's levels
    void SelectTechType(int group);
    void GoResearch();  // returns to the laboratory's first page

private:
    BOUND(TechUpgradeDetailUi)
    void RefreshNewTech(TechModel::Tech shown);
    void Init();
    void ShowResults(bool isComplete);
    void RefreshPanel();
    // ShowLibraryCondition and ShowTechCondition show a condition if it isn't met, and return whether it is met.
    bool ShowLibraryCondition();
    bool ShowTechCondition();
    static void GoToLibrary();
    PricedOrder GetOrder() const;
    bool IsOffering() const;
    void InitConditionScrollViewData(bool isResearching);
    void ShowPrice();
    void ShowCd();
    void Pay(bool isInstant, const OvrenUtils::PurchaseTexts& texts);
    void UpNow(bool usemoney);

    Handle<TechRecommendInfo> CurrentInfos;
    Handle<Text> TechCurrentLevelText, TechNewLevelText, MaxLevelText, EffectNameText, EffectText, PowerText;
    Handle<SceneObject> FullLevelObj, NotFullLevelObj;
    Handle<LoopScrollRect> conditionScrollView;

    Handle<SceneObject> ConditionObj;  // panel with the condition that isn't met
    Handle<TechRecommendInfo> TechBuildInfoRecommend, TechLevelRecommendInfos;
    Handle<Text> TimeText;

    Handle<SceneObject> CanResearchObj, startFinishBtn;
    Handle<Text> UpgrdeButtonTime, FinishNowTxt, UpgradeNowTxt;
    Handle<Image> MoneyIcon;
    // While the next level is free at once, these turn the button for that green, and the other one gray.
    std::vector<Handle<SceneObject>> freeFaces;

    Handle<SceneObject> ResearchingObj;
    Handle<Text> CdText, SpeedUpText;
    Handle<Slider> TimeSlider;

    TechModel::Tech tech;
    int indexLevel = 0;    // the technology's current level
    int needTime = 0;      // seconds that research of the next level takes
    int needAllMoney = 0;  // diamonds for reaching the next level at once, as the button says
    bool isFree = false;
};
