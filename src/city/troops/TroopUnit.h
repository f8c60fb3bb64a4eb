#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;

// A kind of soldiers and their number in a list.
struct UnitCellData {
    static constexpr int kUnknown = -100;  // stands for a number that is hidden from the player

    int id = 0;
    int count = 0;
};

// A list cell with a kind of soldiers and their number.
class TroopUnit : public BaseItemData {
public:
    // Shows `item`: a UnitCellData, or Ref<Msg::SpySoldier> or Ref<Msg::BattleReportSoldier> from a report.
    void ChangeData(int index, const Value& item) override;
    void SetSoliderData(int id, int number);

private:
    BOUND(TroopUnit)
    Handle<TroopPortrait> icon;
    Handle<Text> level, unitName;  // optional in the XML file
    Handle<Text> count;
};
