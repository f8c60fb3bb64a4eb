#pragma once
#include "ui/widgets/BaseItemData.h"

namespace Ovren::GDS {
class DailyTaskBox;
}
namespace engine {
class Text;
}

// A chest that the day's points open.
class DailyTaskActivity : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a row of DailyTaskBox
    void ClickReward();                                      // empties it, or shows what is in it

private:
    BOUND(DailyTaskActivity)
    void OpenTips() const;

    Handle<Text> score;
    Handle<SceneObject> getReward, getEffect;  // it is empty; it can be opened
    Ref<Ovren::GDS::DailyTaskBox> dtb;
};
