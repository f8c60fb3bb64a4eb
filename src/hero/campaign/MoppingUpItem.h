#pragma once
#include "ui/widgets/BaseItemData.h"

class DropItem;
class UIMaskManager;

struct MoppingItemEntity {
    Ref<Msg::SweepReward> sweepReward;
    Handle<UIMaskManager> maskManager;  // while the tip of an item is open, lets a tap open the tip of another item
};

// A list cell that shows the reward of one automatic victory. Its value is a Ref<MoppingItemEntity>.
class MoppingUpItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(MoppingUpItem)
    Handle<Text> title;
    std::vector<Handle<DropItem>> items;
};
