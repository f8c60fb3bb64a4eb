#pragma once

// The texts and the icon of an active or passive skill.
struct HeroSkillText {
    bool isActive = false;
    std::string name, description, shortDescription;
    Ref<Sprite> icon;

    // Returns the texts and the icon of a skill; empty ones if no table has the skill. If both FightSkill and
    // UnactiveSkill have a row with this id, the row of FightSkill is used.
    static HeroSkillText Of(int skillId);
    static HeroSkillText OfRow(const Value& row);  // returns the texts for a row of FightSkill or UnactiveSkill
    // Returns the texts and the icon of the skill in a hero's slot. Slot 0 has the active skill, whose row is in
    // FightSkill; the others have passive skills from UnactiveSkill.
    static HeroSkillText InSlot(int slot, int skillId) { return OfRow(FindRow(slot, skillId)); }
    static Value FindRow(int slot, int skillId);
};
