#pragma once
#include "hero/roster/combos/HeroComboItems.h"
#include "ui/tips/AnchoredTips.h"

namespace Ovren::GDS {
class HeroCombo;
}

// A widget that shows a combo that could still be completed, with its heroes.
class HeroComboTipsItem : public Component {
public:
    void Init(const Ovren::GDS::HeroCombo& combo, HeroComboSource source, const Delegate<void()>& cb);

private:
    BOUND(HeroComboTipsItem)
    Handle<Text> label_name;
    std::vector<Handle<HeroComboSingleItem>> li_item;
};

// The popup with the combos that the heroes chosen so far could complete.
class HeroComboTips : public AnchoredTips {
public:
    // Called by a team's combo button. Opens the combo that the heroes form, or else the list of combos that they can
    // still complete.
    static void OpenFor(const std::vector<int>& heros, HeroComboSource source, const UIRect& button, Holes holes = {});

    // `parameters`: [Ref<ShowItemTipsEntity>, the heroes' ids, HeroComboSource]
    void InitUIData(const Values& parameters) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(HeroComboTips)
    void Close();

    Handle<UIRect> bg;
    Handle<SceneObject> itemParent;
};
