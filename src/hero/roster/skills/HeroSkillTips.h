#pragma once
#include "ui/tips/AnchoredTips.h"

// The tip that explains a skill beside its icon. Parameters: [id of the skill, Handle<UIRect> of its icon, Holes that
// find the buttons which can be tapped through the tip].
class HeroSkillTips : public AnchoredTips {
public:
    // Opens the tip beside `element`, the skill's icon. If the tip is already open, moves it there, or closes it if it
    // points to this icon already.
    static void Open(int skill, const Handle<UIRect>& element, Holes holes);

    void InitUIData(const Values& parameters) override;
    // Shows this skill beside its icon, `element`. If the tip points to this icon already, closes the tip.
    void UpdateUIDatas(int skill, Handle<UIRect> element);

private:
    BOUND(HeroSkillTips)
    void Show(int skill, Handle<UIRect> element);
    Handle<Text> skillName, skillType, skillDesc;
};
