#pragma once
#include "ui/widgets/BaseItemData.h"

// A list row with a value that an upgrade changes: the present value, and the gain.
class BuildingUpgradeRetCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an UpgradeResultEntity

private:
    BOUND(BuildingUpgradeRetCell)
    Handle<Text> ResultName, ResultValue, ResultValueBuff;
};
