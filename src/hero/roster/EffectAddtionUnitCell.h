#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// An effect that the player has, and in green what the heroes on his rampart add to it.
class EffectAddtionUnitCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // the effect's id

private:
    BOUND(EffectAddtionUnitCell)
    Handle<Text> EffectName, EffectValue;
};
