#pragma once
#include "city/bag/TipsBubble.h"
#include "events/activities/ActivityRewards.h"

class ExpeditionItem;

// Base class of the tips that describe an activity beside the tapped element. While the activity runs, a button in the
// tips opens the activity's panel. Parameters: [Ref<ShowItemTipsEntity>, Ref<Msg::ActivityInfo> or
// Ref<Msg::ActivityDateInfo>]
class ActivityTipsBase : public TipsBubble {
public:
    static Ref<ShowItemTipsEntity> Beside(const UIRect& element, const Holes& holes);
    void InitUIData(const Values& parameters) override;
    void OnClick();

protected:
    struct Description {
        int id = 0;
        int64_t startTime = 0, endTime = 0;
        std::string title, text;
        ActivityRewards::Items rewards;
    };
    virtual Description Describe(const Value& record) const = 0;

    Handle<Text> label_name, label_desc;

private:
    BOUND(ActivityTipsBase)
    void ShowRows(const ShowItemTipsEntity& request) override;
    bool IsRunning() const;

    Handle<Text> label_time;
    Handle<SceneObject> itemParent, button;
    std::vector<Handle<ExpeditionItem>> li_item;
    bool closesOthersAtOnce = false;
    Description info;
};

// The tip about an activity in the form of a Msg::ActivityInfo.
class ActivityTypeTips : public ActivityTipsBase {
    BOUND(ActivityTypeTips)
    Description Describe(const Value& record) const override;
};

// The tip about an activity of the calendar, a Msg::ActivityDateInfo.
class ActivityTypeCalandarTips : public ActivityTipsBase {
    BOUND(ActivityTypeCalandarTips)
    Description Describe(const Value& record) const override;
};
