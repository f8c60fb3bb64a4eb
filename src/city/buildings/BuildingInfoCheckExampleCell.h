#pragma once
#include "ui/widgets/BaseItemData.h"

// A list cell with the values of one level of a building.
class BuildingInfoCheckExampleCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a BuildInfoDesc

private:
    BOUND(BuildingInfoCheckExampleCell)
    std::vector<Handle<Text>> descs;  // texts of the row, one for each column
    Handle<SceneObject> nowlevel;
};
