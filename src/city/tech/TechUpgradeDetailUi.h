#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/BaseUI.h"

class OvrenButton;
class TechRecommendInfo;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A technology: what its next level brings, and what that needs and costs; or how long the research still takes.
class TechUpgradeDetailUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [TechModel::Tech]
    void OnResume() override;

    void Upgrade();
    void UpgradeImmediate();
    void SpeddUp();  // the running research
    void CancleResearch();
    void ShowTips();  // all of its levels

private:
    BOUND(TechUpgradeDetailUi)
    void RefreshNewTech(Handle<BaseItemData> cell);
    void Init();
    void ShowResults();
    void RefreshPanel();
    void ShowPrice();
    void ShowResearching();
    void ShowCd();
    void UpNow(bool usemoney);

    Handle<TechRecommendInfo> CurrentInfos;
    std::vector<Handle<BaseItemData>> li_result;
    Handle<SceneObject> FullLevelObj;

    Handle<SceneObject> ConditionObj;  // what is missing
    std::vector<Handle<BaseItemData>> li_preBuilding;
    Handle<TechRecommendInfo> TechLevelRecommendInfos;

    Handle<SceneObject> CanResearchObj;
    std::vector<Handle<BaseItemData>> li_cost, li_job;
    Handle<Text> TimeText, UpgradeNowTxt;
    Handle<Image> MoneyIcon;
    Handle<OvrenButton> startFinishBtn;

    Handle<SceneObject> ResearchingObj;
    Handle<Text> CdText, SpeedUpText;
    Handle<Slider> TimeSlider;

    TechModel::Tech tech;
    int indexLevel = 0;    // the level that it has
    int needTime = 0;      // seconds for the next one
    int needMoney = 0;     // diamonds, for the resources that are missing
    int needAllMoney = 0;  // to have the level now
};
