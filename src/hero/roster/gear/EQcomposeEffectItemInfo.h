#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows an effect of a piece of hero equipment.
class EQcomposeEffectItemInfo : public BaseItemData {
public:
    // `item`: a std::vector<int32_t> with the effect's id and value.
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(EQcomposeEffectItemInfo)
    Handle<Text> AttributeName, AttributeValue;
};
