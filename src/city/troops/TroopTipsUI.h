#pragma once
#include "ui/tips/AnchoredTips.h"

// The tip that explains a skill of soldiers or of a hero, beside its icon.
class TroopTipsUI : public AnchoredTips {
public:
    // `parameters`: [id of the skill, position of its icon in world space]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TroopTipsUI)
    void ShowSkill(int skillId);

    Handle<Text> skillName, skillType, skillDesc;
    Handle<UIRect> clickPosition;  // placed over the tapped icon, so that the tip can point to it
};
