#pragma once
#include "core/OvrenUtils.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A player or an alliance in the ranking of an event, with what the place brings.
class ActivityType15InfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a LoopActivityRankEntity
    void OnClickPlayer();

private:
    BOUND(ActivityType15InfoCell)
    Handle<Text> rankText, nameText, valueText;
    Handle<Image> icon;
    Handle<SceneObject> parent;
    OvrenUtils::Cells cellGos;
    LoopActivityRankEntity entity;
};
