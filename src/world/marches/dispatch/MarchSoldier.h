#pragma once
#include "world/marches/dispatch/CountRow.h"

class TroopPortrait;

// A cell that shows a kind of soldiers at home, and how many of them march. Its index is its place in
// WorldItemModel::solierList.
class MarchSoldier : public CountRow {
public:
    // Shows the kind of soldiers at this index of solierList; `item` isn't read.
    void ChangeData(int index, const Value& item) override;
    // Sets how many soldiers of this kind march, and returns -1. If the march has no room for them, changes nothing and
    // returns the highest possible number.
    int SetSoliderCount(int count);
    int SoldierCount() const { return soldierCount; }

private:
    BOUND(MarchSoldier)
    int64_t Offer(int64_t count) override { return SetSoliderCount(static_cast<int>(count)); }
    void Store(int64_t count) override;
    int64_t Count() const override { return soldierCount; }
    void UpdateSoldier(int index);
    void OnSoldierChange();

    Handle<TroopPortrait> icon;
    Handle<Text> nameText, levelText, atHomeText;
    int kind_ = 0;
    int soldierCount = 0;
};
