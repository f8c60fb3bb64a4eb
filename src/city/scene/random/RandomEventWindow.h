#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
struct ItemInfoEntity;

// The base class of windows in which the player answers a random event. When the window closes, a popup shows the
// rewards, unless the server has refused the answer.
class RandomEventWindow : public BaseUI {
public:
    void OnDestroy() override;

protected:
    // Shows the rewards; takes pairs of item and count.
    void ShowRewards(const std::vector<std::vector<int32_t>>& items);
    void SendAnswer(int answer);

private:
    BOUND(RandomEventWindow)
    std::vector<Handle<ItemInfoDataCell>> rewards;
    std::vector<Ref<ItemInfoEntity>> entities;
    bool isAccepted_ = false;  // whether the server has accepted the answer
};
