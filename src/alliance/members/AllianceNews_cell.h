#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a line of an alliance's news, and how long ago it was.
class AllianceNews_cell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an AllianceNewsData

private:
    BOUND(AllianceNews_cell)
    Handle<Text> Event, Times;
};
