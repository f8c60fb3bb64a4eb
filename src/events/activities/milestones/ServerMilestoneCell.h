#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Button;
class Image;
class Slider;
}  // namespace engine

// A milestone: its goal, how far the kingdom is, what it opens and what it brings.
class ServerMilestoneCell : public BaseItemData, public IOvrenTimeListener {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a row of Milepost
    void OnShowRank();
    void OvrenUpdate(float delta) override;
    void OnCreate() override;

    Ref<Ovren::GDS::Milepost> milepost;

private:
    BOUND(ServerMilestoneCell)
    void ShowGoal();
    void OnStateChanged(const Value& id);
    void UpdateState();
    void ShowProgress();
    void ShowAward();
    std::string DescribeAward(const std::string& item) const;
    bool IsRanked() const;

    Handle<Text> titleText, desText, processText, sliderText, completeText, remainTime, awardDesText, unlockText;
    Handle<Image> bgImage, awardImage, awardBgImage, unlockImage;
    std::vector<Handle<Image>> bgImages;  // pictures that fade when the milestone is over, including its own
    Handle<Slider> progrecessSlider;
    Handle<SceneObject> notCompleteGo, firstGo, lookGo, rightGo, wrongGo, unlockGo, effectTrans;
    Handle<SceneObject> awardGo, getGo;  // the reward; the mark shown in its place after it was taken
    Handle<SceneObject> effectGo;        // the glow of a reward that waits; stands in effectTrans once it was needed
    Handle<Button> button;
    MilestoneModel::Milestone MilestoneData;
};
