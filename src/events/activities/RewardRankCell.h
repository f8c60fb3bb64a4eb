#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// Ranks of an event that share the same rewards: a LoopActivityRankEntity.
class RewardRankCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(RewardRankCell)
    Handle<Text> titleText;
    Handle<SceneObject> parent;
    OvrenUtils::Cells cellGos;
};
