#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;
namespace engine {
class Text;
}  // namespace engine

// A kind of soldiers and their number in a list.
struct UnitCellData {
    static constexpr int kUnknown = -100;  // the player may not know the number

    int id = 0;
    int count = 0;
};

// The cell that shows a UnitCellData.
class TroopUnit : public BaseItemData {
public:
    void ChangeData(int index,
                    const Value& item) override;  // `item`: UnitCellData, or a stack of soldiers from a report
    void SetSoliderData(int id, int number);

private:
    BOUND(TroopUnit)
    Handle<TroopPortrait> icon;
    Handle<Text> level, unitName;  // may be left out
    Handle<Text> count;
};
