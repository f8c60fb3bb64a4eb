#pragma once
#include "events/activities/ActivityModel.h"
#include "gds/ActivityCenter.h"
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Button;
class Image;
class Slider;
class Text;
class Toggle;
}  // namespace engine
class LoopScrollRect;

// What the centre shows of one activity. Its template is "ActivityType" followed by the activity's type.
class ActivityPanel : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::ActivityInfo>]

protected:
    virtual void ShowActivity() = 0;  // each time it is chosen
    virtual void ShowAnswer() {}      // the record that GetActivityInfo asked for has come
    virtual void ShowUpdate() {}      // the server has pushed one, after FollowUpdates

    virtual void GetActivityInfo();
    void FollowUpdates();
    void UnRegister();

    std::string RemainingTime() const;  // "Ends in …", by the length that the table gives it
    // The same from now on in this text; nothing for an activity that the table gives no limit.
    void ShowTimeLimit(const Handle<Text>& text);

    Ref<Msg::ActivityInfo> activityInfo;
    Ref<Ovren::GDS::ActivityCenter> activityCenter;  // nothing for one that only the operators know
    Handle<UIMaskManager> maskManager;

private:
    BOUND(ActivityPanel)
    void UpdateActivityInfoData(const Value& obj);
    void RefreshTimeLimit();

    Handle<Text> timeLimit_;
};
