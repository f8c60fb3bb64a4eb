#pragma once
#include "ui/windows/BaseUI.h"

class TechRecommendInfo;
namespace engine {
class Slider;
class Text;
}  // namespace engine

// The laboratory's first page: the groups of technologies, and the running research or what could come next.
class TechReearchingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void SpeddUp();  // the running research

    Handle<BaseItemData> GetCellObject(const Value& technology) override;

private:
    BOUND(TechReearchingUi)
    void Init();
    void SelectTechType(Handle<BaseItemData> cell);
    void ShowCd();

    std::vector<Handle<BaseItemData>> TechGroupInfoInfos;
    Handle<SceneObject> CurrentUpdateObj;
    Handle<TechRecommendInfo> CurrentInfos;
    Handle<Text> CdText, SpeedUpText;
    Handle<Slider> TimeSlider;
    Handle<SceneObject> RecommendObj, NoTipsObj;
    std::vector<Handle<BaseItemData>> TechRecommendInfos;
};
