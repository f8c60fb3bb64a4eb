#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// A cell that shows an effect of a piece of hero equipment.
class EQcomposeEffectItemInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: {id of the effect, value}

private:
    BOUND(EQcomposeEffectItemInfo)
    Handle<Text> AttributeName, AttributeValue;
};
