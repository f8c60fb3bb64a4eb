#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a building that an upgrade requires at a higher level. A tap leads to this building.
class PreBuildingCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows the building; `item`: id of the needed level's row
    void GotoPreBuilding();

private:
    BOUND(PreBuildingCell)
    void ShowWay();

    Handle<Image> preBuildingImage;
    Handle<Text> preBuildingName, preBuildingLevel;
    Handle<Text> way;  // "Go", or the time left if builders are at work on the building
    int buildLevelId_ = 0;
};
