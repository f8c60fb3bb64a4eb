#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// How far a technology of the alliance is.
class AllianceTechCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a row of LeagueTech
    void OpenDetailUi();
    void RecommendNow() { OnClick(); }  // or no longer
    const AllianceModel::Tech& GetTech() const { return tech_; }

private:
    BOUND(AllianceTechCell)
    Handle<Image> Icon;
    Handle<Text> NameText, DescText, TechLevelText, ExpSText;
    Handle<Slider> ExpSlider;
    Handle<SceneObject> RecommenTipsObj;                 // it is recommended
    Handle<SceneObject> RecommenBtn, CancleRecommenBtn;  // while somebody chooses
    Handle<SceneObject> NoBuild;                         // the building that it needs is missing
    AllianceModel::Tech tech_;
};
