#pragma once
#include "ui/widgets/BaseItemData.h"

// The hourly output of a mine.
struct PlantData {
    int id = 0;  // id of the block on which the mine stands
    int baseValue = 0, addValue = 0;
};

// A cell that shows a mine with its output. The cell's value is a Ref<PlantData>.
class CityInfoResBuildingCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(CityInfoResBuildingCell)
    Handle<Image> icoImage;
    Handle<Text> PlantName, BasicValue;
};
