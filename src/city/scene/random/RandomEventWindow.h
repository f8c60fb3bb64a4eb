#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
struct ItemInfoEntity;

// The base class of windows in which the player answers a random event. When the window closes, a popup shows the
// rewards.
class RandomEventWindow : public BaseUI {
public:
    void OnDestroy() override;

protected:
    void ShowRewards(const std::vector<std::vector<int32_t>>& items);  // takes a pair of item and count for each reward
    void SendAnswer(int answer);

private:
    BOUND(RandomEventWindow)
    std::vector<Handle<ItemInfoDataCell>> rewards;
    std::vector<Ref<ItemInfoEntity>> entities;
};
