#pragma once
#include "core/OvrenUtils.h"
#include "ui/windows/InfoUiBase.h"

// The page with the combos that a hero belongs to.
class HeroComboSingleUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]

private:
    BOUND(HeroComboSingleUI)
    Handle<SceneObject> content;
    OvrenUtils::Cells li_cell;
};
