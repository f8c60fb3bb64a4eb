#pragma once
#include "ui/windows/BaseUI.h"

class TechGroupInfo;
class TechRecommendInfo;

// The laboratory's first page: the groups of technologies, and the running research or recommended technologies.
class TechReearchingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;

    Handle<BaseItemData> GetCellObject(const Value& technology) override;

private:
    BOUND(TechReearchingUi)
    void Init();
    void ShowGroups();
    void Recommend(const std::vector<int>& next);
    static void SelectTechType(int group, int id);
    void ShowCd();

    std::vector<Handle<TechGroupInfo>> TechGroupInfoInfos;
    Handle<SceneObject> CurrentUpdateObj;
    Handle<TechRecommendInfo> CurrentInfos;
    Handle<Text> CdText, SpeedUpText;
    Handle<Slider> TimeSlider;
    Handle<SceneObject> RecommendObj;
    Handle<Text> NoTipsObj;
    std::vector<Handle<TechRecommendInfo>> TechRecommendInfos;
    int times = 1;  // seconds that the running research takes
};
