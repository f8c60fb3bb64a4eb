#pragma once
#include <string>

namespace engine {
class Sprite;
}

// The texts and the icon of an active or passive skill.
struct HeroSkillText {
    bool isActive = false;
    std::string name, description, shortDescription;
    Ref<Sprite> icon;

    // Returns an empty object for an unknown skill. For a passive skill that also has a row in FightSkill, this row is
    // used.
    static HeroSkillText Of(int skillId);
    static HeroSkillText OfRow(const Value& row);  // returns the texts for a row of FightSkill or UnactiveSkill
    // For a hero's skills, the slot determines the table: the first slot is the active skill, the others are passive.
    static HeroSkillText InSlot(int slot, int skillId) { return OfRow(FindRow(slot, skillId)); }
    static Value FindRow(int slot, int skillId);
};
