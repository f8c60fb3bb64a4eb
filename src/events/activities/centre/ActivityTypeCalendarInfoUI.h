#pragma once
#include "core/Countdown.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIMaskManager.h"

// Where the bar of an activity lies over the columns of the days, in canvas units. Today's column begins at x = 10.
struct CalendarBar {
    static constexpr int oneDay = 86400, cellWidth = 308;
    CalendarBar(int64_t start, int64_t end, int64_t todayZero);

    int x = 0, width = 0;
    int dotX = 0, titleX = 0;  // positions of red dot and title; they stay visible if the bar leaves the view
    int titleWidth = 0;        // width of the bar's visible columns
    bool isNarrow = false;     // whether only one of the bar's two columns is visible
};

// The bar of an activity in the calendar.
class ActivityTypeCalandarCell : public Component {
public:
    void Init(const Ref<Msg::ActivityDateInfo>& date, int64_t todayZeroTimeStamp);
    void OnClickCombo(Handle<SceneObject> go);

    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(ActivityTypeCalandarCell)
    void CheckBg();

    Handle<Image> bg;
    Handle<Text> label_name;
    Handle<SceneObject> redpointRight;
    Ref<Msg::ActivityDateInfo> info;
};

// The panel with the calendar of activities for the next days.
class ActivityTypeCalendarInfoUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void Hide() override;
    static std::string GetDateStr(int64_t timeStamp);

private:
    BOUND(ActivityTypeCalendarInfoUI)
    void UpdateData();
    void InitTag();
    void CreateItem();
    void UnRegister();
    void FollowDays();  // moves on to the next day if the calendar stays open over midnight

    Countdown midnight_;
    std::vector<Handle<Text>> li_date;
    Handle<SceneObject> content;
    std::vector<Handle<ActivityTypeCalandarCell>> li_item;
};
