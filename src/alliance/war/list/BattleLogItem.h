#pragma once
#include "engine/text/Text.h"
#include "ui/widgets/BaseItemData.h"

// An entry in the log of a castle: a Ref<Msg::CastleBattle>.
class BattleLogItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(BattleLogItem)
    Handle<Text> timeText, detailText;
};
