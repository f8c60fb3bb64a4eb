#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A row with one of the alliance's technologies, and its progress.
class AllianceTechCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueTech
    void OpenDetailUi();
    void RecommendNow() { OnClick(); }  // recommends the technology, or cancels its recommendation
    const AllianceModel::Tech& GetTech() const { return tech_; }

private:
    BOUND(AllianceTechCell)
    Handle<Image> Icon;
    Handle<Text> NameText, DescText, TechLevelText, ExpSText;
    Handle<Slider> ExpSlider;
    Handle<SceneObject> RecommenTipsObj;  // mark of the recommended technology
    // Buttons to recommend the technology and to cancel that; shown while an officer chooses the recommendation.
    Handle<SceneObject> RecommenBtn, CancleRecommenBtn;
    Handle<SceneObject> NoBuild;  // notice that the building which strengthens the technology is missing
    AllianceModel::Tech tech_;
};
