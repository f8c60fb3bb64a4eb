#pragma once
#include "events/activities/centre/ActivityPanel.h"
#include "ui/windows/BaseUI.h"

// The panel of the first week: groups of tasks for each day. They earn boxes, which open at the end of the week.
class SevenDaysActivityUI : public ActivityPanel {
public:
    void ClickDays(bool isOn);
    void ClickGroup(bool isOn);
    void ClickLockButton(int day);  // shows a notice with the time until this day's tasks open; `day` counts from 0
    void ClickRewardsBox();
    void ClickGetBoxBtn();
    void ShowHeroDes();

private:
    BOUND(SevenDaysActivityUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void ShowUpdate() override;
    void CommonData();
    void ShowDays();
    void ShowLocks();
    void FollowDays();
    void RefreshText();
    void RefreshData();
    void IninUnGetIcon();
    void InitScrollViewData();
    void ChooseGroup(int index);
    int64_t TimeSinceStart() const;
    int64_t DaysSinceStart() const;
    int TimeSinceBoxesOpened() const;

    std::vector<Handle<Toggle>> toggles, subToggles;
    std::vector<Handle<SceneObject>> locks, unGets, subUnGets, arrows;
    std::vector<Handle<Text>> subToggleTxt;
    Handle<LoopScrollRect> scrollRect;
    Handle<Text> title, desc, number, boxCount;
    Handle<Image> heroImage;
    Handle<Slider> progress;
    Handle<SceneObject> boxGo, boxPnl;
    Handle<UIRect> tipsPosTrans;

    int activityDurDay = 0;  // number of days with tasks
    int openDay = 0;         // last day whose tasks are open, counted from 0
    // Days from the activity's start to the last update of the panel; not limited to the days with tasks.
    int64_t shownDay_ = 0;
    int selectDays = 0;  // the day whose tasks are shown, counted from 1
    int subGroup = 0;
    int totalBoxCount = 0;
};

// The tip with the possible contents of the week's boxes.
class SevenDayTips : public BaseUI {
public:
    // `parameters`: [position of the tips, std::vector<int> with the ids of the items]
    void InitUIData(const Values& parameters) override;
    void OnClickOutside();

private:
    BOUND(SevenDayTips)
    Handle<SceneObject> position, rewardParent;
    OvrenUtils::Cells itemList;
};
