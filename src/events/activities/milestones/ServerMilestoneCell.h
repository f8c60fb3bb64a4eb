#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/milestones/MilestoneModel.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a milestone: its goal, the kingdom's progress, what it unlocks, and its reward.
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
    // Pictures that are darkened when the milestone is over; OnCreate adds bgImage.
    std::vector<Handle<Image>> bgImages;
    Handle<Slider> progrecessSlider;
    Handle<SceneObject> notCompleteGo, firstGo, lookGo, rightGo, wrongGo, unlockGo, effectTrans;
    // The milestone's reward; the mark that replaces it when the player has taken it.
    Handle<SceneObject> awardGo, getGo, claimGo;
    Handle<SceneObject> effectGo;  // glow of a waiting reward; created in effectTrans when it is first needed
    Handle<Button> button;
    MilestoneModel::Milestone MilestoneData;
};
