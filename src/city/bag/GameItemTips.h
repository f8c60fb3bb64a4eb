#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// An item in a tip: how many it is about, what it is good for, and how many the player has.
class GameItemTips : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<ItemInfoEntity>

private:
    BOUND(GameItemTips)
    Handle<Text> name, count, desc;
};
