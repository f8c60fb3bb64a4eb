#pragma once
#include "core/OvrenUtils.h"
#include "ui/widgets/AnchoredTips.h"

// Tells which buffs and skills help the player now, and for how long, beside their icons.
class ShowBuffTips : public AnchoredTips {
public:
    void InitUIData(
        const Values& parameters) override;  // [the element that it explains, the holes in the mask around it]

private:
    BOUND(ShowBuffTips)
    Handle<SceneObject> itemParent;
    OvrenUtils::Cells rows_;
};
