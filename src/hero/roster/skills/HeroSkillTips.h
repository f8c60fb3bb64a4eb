#pragma once
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// The tip that explains a skill beside its icon: [skill, element, tappable areas outside the tip].
class HeroSkillTips : public AnchoredTips {
public:
    static void Open(int skill, const Handle<UIRect>& element, Holes holes);  // if the tip is already on top, moves it

    void InitUIData(const Values& parameters) override;
    // Shows another skill; the same element again closes the tip.
    void UpdateUIDatas(int skill, Handle<UIRect> element);

private:
    BOUND(HeroSkillTips)
    void Show(int skill, Handle<UIRect> element);
    Handle<Text> skillName, skillType, skillDesc;
};
