#pragma once
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// Explains a skill beside its picture: [skill, element, holes in the mask around it].
class HeroSkillTips : public AnchoredTips {
public:
    static void Open(int skill, const Handle<UIRect>& element, Holes holes);  // or moves it there when it is on top

    void InitUIData(const Values& parameters) override;
    void UpdateUIDatas(int skill, Handle<UIRect> element);  // another one; the same closes it

private:
    BOUND(HeroSkillTips)
    void Show(int skill, Handle<UIRect> element);
    Handle<Text> skillName, skillType, skillDesc;
};
