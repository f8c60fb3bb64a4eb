#pragma once
#include <string>

namespace engine {
class Sprite;
}

// How a skill reads and looks, whether a hero uses it in a fight or it always works.
struct HeroSkillText {
    bool isActive = false;
    std::string name, description, shortDescription;
    Ref<Sprite> icon;

    // Nothing is in it for an unknown skill. A passive one that also fires in fights reads there as fights know it.
    static HeroSkillText Of(int skillId);
    static HeroSkillText OfRow(const Value& row);  // of FightSkill or UnactiveSkill
    // Among a hero's skills the slot decides: the first holds the active one, the others the passive ones.
    static HeroSkillText InSlot(int slot, int skillId) { return OfRow(FindRow(slot, skillId)); }
    static Value FindRow(int slot, int skillId);
};
