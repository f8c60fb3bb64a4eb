#pragma once
#include "ui/widgets/BaseItemData.h"

class ItemInfoDataCell;
namespace engine {
class Text;
}

// What one of several victories without a fight has brought: a Ref<Msg::SweepReward>.
class MoppingUpItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(MoppingUpItem)
    Handle<Text> title;
    std::vector<Handle<ItemInfoDataCell>> items;
};
