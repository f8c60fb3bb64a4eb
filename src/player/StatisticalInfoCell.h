#pragma once
#include "ui/widgets/BaseItemData.h"

// The cell of a line in a player's statistics. Its data is a StatisticeEffect.
class StatisticalInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(StatisticalInfoCell)
    Handle<SceneObject> Title, Data;  // Title is shown for a heading, Data for a name with its value
    Handle<Text> TitleName, Name, value_;
};
