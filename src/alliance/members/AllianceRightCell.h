#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a right in an alliance, with a mark for each rank that has it.
class AllianceRightCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueAuthority

private:
    BOUND(AllianceRightCell)
    Handle<Text> NameText;
    std::vector<Handle<SceneObject>> SureObjs;  // marks of the ranks that have the right, indexed by rank from 0
};
