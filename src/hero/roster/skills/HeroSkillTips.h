#pragma once
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// The tip that explains a skill beside its icon. Parameters: [id of the skill, the UIRect of its icon, tappable areas
// outside the tip].
class HeroSkillTips : public AnchoredTips {
public:
    // Opens the tip. If it is already on top, moves it to the element, or closes it if it points there already.
    static void Open(int skill, const Handle<UIRect>& element, Holes holes);

    void InitUIData(const Values& parameters) override;
    // Shows this skill beside the element. If the tip points to the element already, closes the tip.
    void UpdateUIDatas(int skill, Handle<UIRect> element);

private:
    BOUND(HeroSkillTips)
    void Show(int skill, Handle<UIRect> element);
    Handle<Text> skillName, skillType, skillDesc;
};
