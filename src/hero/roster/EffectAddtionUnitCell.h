#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows an effect of the player. The part that the heroes on the rampart add is shown in green.
class EffectAddtionUnitCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: the effect's id

private:
    BOUND(EffectAddtionUnitCell)
    Handle<Text> EffectName, EffectValue;
};
