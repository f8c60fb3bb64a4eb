#pragma once
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace Ovren::GDS {
class Army;
}

// What a kind of soldiers is good at: its numbers, as far as the template has a place for them, and its skills.
class TroopTraits : public UISounds {
public:
    enum class Skills {
        All,
        UpToGap,     // the first empty place ends their list
        OfFighting,  // with the pictures of FightSkill, where that table has one
    };
    // With `hasSeparators`, whole numbers read 1,200.
    void Show(const Ovren::GDS::Army& unit, Skills shown, bool hasSeparators = false);
    void ClickSkillInfo(int index);  // explains a skill

private:
    BOUND(TroopTraits)
    Handle<Text> attack, hp, defense, carry;
    Handle<Text> attackRange, cd, speed, cost;
    std::vector<Handle<Image>> skillImg;
    std::vector<int> skills_;
};
