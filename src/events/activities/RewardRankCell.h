#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// Some places in the ranking of an event, and what they bring: a LoopActivityRankEntity.
class RewardRankCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(RewardRankCell)
    Handle<Text> titleText;
    Handle<SceneObject> parent;
    OvrenUtils::Cells cellGos;
};
