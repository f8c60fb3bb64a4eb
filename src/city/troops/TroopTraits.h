#pragma once
#include "ui/windows/UISounds.h"

namespace Ovren::GDS {
class Army;
}

// The attributes and skills of a kind of soldiers. Attributes for which the XML file has no text are left out.
class TroopTraits : public UISounds {
public:
    enum class Skills {
        All,
        UpToGap,     // skills up to the first empty place in the column Skill_1 of Army
        OfFighting,  // all skills; pictures come from the table FightSkill if it contains the skill
    };
    // Shows the attributes and skills. With `hasSeparators`, whole numbers are written as 1,200.
    void Show(const Ovren::GDS::Army& unit, Skills shown, bool hasSeparators = false);
    void ClickSkillInfo(int index);  // opens the tip that explains the skill

private:
    BOUND(TroopTraits)
    Handle<Text> attack, hp, defense, carry;
    Handle<Text> attackRange, cd, speed, cost;
    std::vector<Handle<Image>> skillImg;
    std::vector<int> skills_;
};
