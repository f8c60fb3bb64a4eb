#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

// A list cell that shows the rewards for one or several ranks of an event. Its value is a LoopActivityRankEntity.
class RewardRankCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(RewardRankCell)
    Handle<Text> titleText;
    Handle<SceneObject> parent;
    OvrenUtils::Cells cellGos;
};
