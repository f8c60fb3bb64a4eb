#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/centre/ActivityPanel.h"
#include "ui/windows/UISounds.h"

class SmallItemInfoDataCell;

// The reward for one day of an activity.
class ActivityGift : public UISounds {
public:
    // Sets the activity whose picture `InitFace()` shows for the great reward. Only called for the last day's gift.
    void SetActivityCenter(const Ref<Ovren::GDS::ActivityCenter>& center);
    void InitFace();
    void UpdateStatus(const ActivityCellEntity& entity);
    void OnClickItem();

private:
    BOUND(ActivityGift)
    ActivityRewards::Items Rewards() const;
    void OnGetReward();
    void ShowState();
    void OpenTips();

    Handle<SceneObject> getEffectGo, alreadyGotGo;
    Handle<Text> daysText;
    Handle<Image> faceImage;  // only for the great reward
    std::vector<Handle<SmallItemInfoDataCell>> contents;
    Ref<Msg::TaskInfo> taskInfo;
    Ref<Ovren::GDS::ActTask> actTask;
    Ref<Ovren::GDS::ActivityCenter> activityCenter;
    int actId = 0;
};

// The panel of an activity with a reward for each day, and a great one for the last.
class ActivityType12InfoUI : public ActivityPanel, public IOvrenTimeListener {
public:
    void OnGoToShop();
    void Hide() override;
    void OvrenUpdate(float delta) override;

private:
    BOUND(ActivityType12InfoUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void ShowUpdate() override;
    void LoadSpine();

    std::vector<Handle<ActivityGift>> gifts;
    Handle<Slider> processSlider;
    Handle<Text> Name, Time;
    Handle<SceneObject> trans;  // parent of the cells that show the great reward for the last day
    Handle<SceneObject> spineRoot;
    OvrenUtils::Cells ItemCells;
};
