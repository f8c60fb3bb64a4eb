#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
struct ItemInfoEntity;

// A window in which the player answers somebody in the city. What he gets for it is handed over when it closes.
class RandomEventWindow : public BaseUI {
public:
    void OnDestroy() override;

protected:
    void ShowRewards(const std::vector<std::vector<int32_t>>& items);  // each an item and its count
    void SendAnswer(int answer);

private:
    BOUND(RandomEventWindow)
    std::vector<Handle<ItemInfoDataCell>> rewards;
    std::vector<Ref<ItemInfoEntity>> entities;
};
