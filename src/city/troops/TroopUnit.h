#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;
namespace engine {
class Text;
}  // namespace engine

// A kind of soldiers and their number in a list.
struct UnitCellData {
    static constexpr int kUnknown = -100;  // stands for a number that is hidden from the player

    int id = 0;
    int count = 0;
};

// A list cell with a kind of soldiers and their number.
class TroopUnit : public BaseItemData {
public:
    void ChangeData(int index,
                    const Value& item) override;  // `item`: UnitCellData, or a stack of soldiers from a report
    void SetSoliderData(int id, int number);

private:
    BOUND(TroopUnit)
    Handle<TroopPortrait> icon;
    Handle<Text> level, unitName;  // texts that the template may leave out
    Handle<Text> count;
};
