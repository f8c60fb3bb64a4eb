#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;
namespace engine {
class Text;
}  // namespace engine

// Soldiers of one kind in a list.
struct UnitCellData {
    static constexpr int kUnknown = -100;  // a count that the player may not know

    int id = 0;
    int count = 0;
};

// Shows them.
class TroopUnit : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // UnitCellData, or a stack of a report or of scouts
    void SetSoliderData(int id, int number);

private:
    BOUND(TroopUnit)
    Handle<TroopPortrait> icon;
    Handle<Text> level, unitName;  // may be left out
    Handle<Text> count;
};
