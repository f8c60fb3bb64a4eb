#pragma once
#include "city/tech/TechModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A technology in its tree. A tap opens it.
class TechTreeLevelItemCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // TechModel::Tech
    void Research();

private:
    BOUND(TechTreeLevelItemCell)
    void Celebrate();
    void ShowNeeds(TechState state, int level);
    void ShowCd();

    Handle<Image> Icon;
    Handle<Text> NameText, TechLevelText, CdText;
    Handle<Text> needText;  // the laboratory that the next level needs
    Handle<Slider> TimeSlider;
    Handle<SceneObject> LockedObj, openGo, learnedGo, runningGo, completeGo;  // the looks of its states

    TechModel::Tech tech;
    int shownLevel_ = 0;
    int times = 1;  // seconds that the running research takes
};
