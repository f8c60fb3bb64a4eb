#pragma once
#include "ui/widgets/BaseItemData.h"

// A list cell that shows an entry of a castle's log. Its value is a Ref<Msg::CastleBattle>.
class BattleLogItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(BattleLogItem)
    Handle<Text> timeText, detailText;
};
