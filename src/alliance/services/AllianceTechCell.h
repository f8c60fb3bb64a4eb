#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

struct AllianceTechEntry {
    AllianceModel::Tech tech;
    bool isRecommending = false;  // an officer is choosing what members should give for
};

// How far a technology of the alliance is.
class AllianceTechCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // an AllianceTechEntry
    void OpenDetailUi();
    void RecommendNow() { OnClick(); }  // or no longer
    const AllianceModel::Tech& GetTech() const { return entry_.tech; }

private:
    BOUND(AllianceTechCell)
    Handle<Image> Icon;
    Handle<Text> NameText, DescText, TechLevelText, ExpSText;
    Handle<Slider> ExpSlider;
    Handle<SceneObject> RecommenTipsObj;                 // it is recommended
    Handle<SceneObject> RecommenBtn, CancleRecommenBtn;  // while somebody chooses
    AllianceTechEntry entry_;
};
