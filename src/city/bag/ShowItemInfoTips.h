#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/AnchoredTips.h"

namespace engine {
class Text;
}

// Tells what items are good for, beside the cell that was tapped.
class ShowItemInfoTips : public AnchoredTips {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<ShowItemTipsEntity>]

private:
    BOUND(ShowItemInfoTips)
    Handle<Text> title;
    Handle<SceneObject> itemParent;  // a GameItemTips for each item
    OvrenUtils::Cells rows_;
};
