#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// One thing that a piece gives the hero who wears it.
class EQcomposeEffectItemInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // {effect, value}

private:
    BOUND(EQcomposeEffectItemInfo)
    Handle<Text> AttributeName, AttributeValue;
};
