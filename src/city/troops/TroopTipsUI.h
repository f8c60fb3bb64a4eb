#pragma once
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// The tip that explains a skill of soldiers or of a hero, beside its icon.
class TroopTipsUI : public AnchoredTips {
public:
    void InitUIData(const Values& parameters) override;  // [id of the skill, position of its icon in world space]

private:
    BOUND(TroopTipsUI)
    void ShowSkill(int skillId);

    Handle<Text> skillName, skillType, skillDesc;
    Handle<UIRect> clickPosition;  // element of the icon's size, placed over the icon
};
