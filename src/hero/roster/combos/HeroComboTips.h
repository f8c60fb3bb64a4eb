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
    // Opens the combo that these heroes form. If they form none, opens the list of combos that they can still complete,
    // beside `button`; if there is no such combo, shows a notice.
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
