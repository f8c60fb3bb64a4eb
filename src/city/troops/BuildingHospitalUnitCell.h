#pragma once
#include "city/troops/TroopModel.h"
#include "ui/widgets/BaseItemData.h"

class AmountChooser;
class TroopPortrait;

// A list cell that shows wounded soldiers of one kind. The player chooses how many of them are healed, or dismisses
// some.
class BuildingHospitalUnitCell : public BaseItemData {
public:
    // `item`: a Ref<TreatmentSoldier>, whose selection the cell changes
    void ChangeData(int index, const Value& item) override;
    void DismissWoundedSoldiers();

private:
    BOUND(BuildingHospitalUnitCell)
    void ValueChangeCheck();

    Handle<TroopPortrait> icon;
    Handle<Text> level, sName;
    Handle<AmountChooser> amount;
    Ref<TreatmentSoldier> Soldier;
};
