#pragma once
#include "engine/canvas/RoundedPanel.h"
#include "events/activities/ActivityModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class EventScene;
class LoopScrollRect;

// The window of the activity centre or the welfare centre: the list of activities, and the panel of the selected one.
class ActivityUI : public BaseUI {
public:
    // `parameters`: [ActivityOpenType, id of the activity to select]; without an id, the first is selected.
    void InitUIData(const Values& parameters) override;
    void ChangeActivity(const Values& list);

private:
    BOUND(ActivityUI)
    void InitScrollViewData();
    void HandleClickScrollView(Handle<BaseItemData> cell);
    void ShowPage(const Ref<Msg::ActivityInfo>& listed, int index);
    void HideAllActivityContent();
    void RefreshData();
    Handle<SceneObject> PanelFor(int type);

    Handle<SceneObject> CumulativeRecharge;  // parent of the panels
    Handle<LoopScrollRect> loopScrollRect;
    Handle<Text> activityName;
    Handle<SceneObject> noActivity;
    Handle<EventScene> scene;
    Handle<RoundedPanel> horizon;                // behind the window: the place of the event, out of focus
    std::map<int, Handle<SceneObject>> dataGos;  // the panels, keyed by the activity's type
    ActivityOpenType currentType = ActivityOpenType::nromal;
    int selectActId = 0;  // id of the activity that is selected when the list is filled; 0: the first one
    std::optional<int> shownId_;
};

// A cell that shows an activity in the list of the activity centre.
class ActivityToggleCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<Msg::ActivityInfo>
    void OnClickActivity();
    void ShowDetailInfo();
    void OnCreate() override;

    Ref<Msg::ActivityInfo> activityInfo;

private:
    BOUND(ActivityToggleCell)
    void InitUnGetIcon();
    void DisplayActivityState(const Value& chosen);

    Handle<Text> Name;
    Handle<Text> rule;  // the short description, only for the event at the top
    Handle<Image> icon;
    Handle<SceneObject> newAct, unread, selectImg, topEvent;
};
