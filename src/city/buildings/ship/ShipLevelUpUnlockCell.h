#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a building or a piece of land that has become available.
class ShipLevelUpUnlockCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an UnclockType

private:
    BOUND(ShipLevelUpUnlockCell)
    Handle<Image> Icon;
    Handle<Text> Title, Desc;
};
