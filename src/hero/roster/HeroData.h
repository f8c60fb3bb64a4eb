#pragma once
#include "gds/HeroColour.h"
#include "gds/HeroNew.h"
#include "gds/HeroStar.h"
#include "rules/HeroStatus.h"

namespace Ovren::GDS {
class FightSkill;
class UnactiveSkill;
}  // namespace Ovren::GDS

// A hero's data from the server, with the values that follow from the tables. It never changes: a hero who grows gets a
// new object. The player's own heroes are in HeroModel. Others are created temporarily, for example for another
// player's hero or a preview of the next level.
class HeroData {
public:
    explicit HeroData(Ref<Msg::Hero> hero, bool isOwned = true);
    // Returns a changed copy: hero->With([](Msg::Hero& changed) { ++changed.star; })
    Ref<HeroData> With(const std::function<void(Msg::Hero& changed)>& change) const;

    const Ref<Msg::Hero> Hero;
    // Whether the hero has joined a player, perhaps another one; false, for example, for heroes who can still be
    // recruited.
    const bool IsHaveHero;
    const int heroId, level, exp, star;
    const int qulityLevel;  // step of quality that the hero has reached, from 1

    // The hero's table row; nothing if the tables are older than the server's data. Lists can show such a hero, but the
    // windows of a hero can't.
    const Ref<Ovren::GDS::HeroNew> gdsHero;
    const Ref<Ovren::GDS::HeroStar> heroStar;
    const Ref<Ovren::GDS::HeroColour> mHeroColourTable;

    const int qulity;  // number of the colour that represents the quality, 1 to 5
    const TeamStatus teamStatus;
    const std::vector<int32_t> skills;  // skills that the hero's quality has unlocked, the active one first

    // Whether the hero is controlled by the game; then it has the initial attributes and all passive skills. So far,
    // nothing sets it.
    bool IsNpc = false;

    int GetRarity() const { return gdsHero ? gdsHero->GetQuality() : 0; }   // 1 to 5; 0 without a table row
    int GetDuty() const { return gdsHero ? gdsHero->GetGrowthType() : 0; }  // 1 fighter, 2 scout, 3 scholar, 4 guardian
    // Returns the highest level that the hero can reach with the current quality.
    int GetMaxLevel() const { return mHeroColourTable ? mHeroColourTable->GetHeroLevelMax() : 0; }

    // Compares heroes for all lists: the rarest first, then the highest developed. Below 0 means that this hero comes
    // first.
    int CompareTo(const HeroData& other) const;

    // ---- Combat values. Attributes: 0 strength, 1 agility, 2 intelligence, 3 tenacity.

    int GetAttrbuteValueByType(int type) const;
    int GetStength() const { return GetAttrbuteValueByType(0); }
    int GetAgility() const { return GetAttrbuteValueByType(1); }
    int GetIntelligence() const { return GetAttrbuteValueByType(2); }
    int GetTenacity() const { return GetAttrbuteValueByType(3); }
    // Returns how much the combo of the mission's team adds to this attribute.
    static int GetHeroComboAttrbuteValueByType(int type);
    int GetCombateValue() const;
    int GetAttackValueOnEquip() const;
    int GetDeffenceValueOnEquip() const;
    int GetHpMaxOnEquip() const;
    float GetCritDam() const;             // additional damage of a critical hit, as a fraction
    std::string GetCritDamValue() const;  // total damage of a critical hit, in per cent
    double GetAttackInterval() const;     // returns the time between two attacks, in seconds
    int GetAttackRange() const;
    int GetEquipmentid(int slot) const;  // returns the id of the piece in this slot; 0 if there is none

    // ---- Skills. Slot 0 contains the active skill. Locked skills are only returned with `alsoLocked`.

    int GetActionSkillId() const;  // returns the id of the active skill; 0 if the hero has none
    Ref<Ovren::GDS::FightSkill> GetFightSkill(int slot, bool alsoLocked = false) const;
    Ref<Ovren::GDS::UnactiveSkill> GetUnactiveSkill(int slot, bool alsoLocked = false) const;
    std::vector<int32_t> GetPassiveSkillIds() const;

    // ---- Looks and texts. Texts that only depend on a quality are in HeroModel.

    std::string GetHeroName() const;
    std::string GetHeroNameWithQuality() const;  // returns a text such as "Maren Voss+1" in the colour of the quality
    std::string GetHeroQualityName() const;
    std::string GetHeroRareName() const;
    std::string GetNewHeroRareTips() const;
    std::string GetDutyName() const;
    std::string GetTroopTypeName() const;
    Ref<Sprite> GetDutyIcon() const;
    Ref<Sprite> GetTroopTypeIcon() const;
    Ref<Sprite> GetIcon() const;
    Ref<Sprite> GetIcon128() const;
    Ref<Sprite> GetIcon256() const;
    int GetModel() const { return gdsHero->GetModelID(); }
    const std::string& GetSkeletonName() const { return gdsHero->GetSkeletonName(); }  // name of the hero's model
    // Returns the frame around the portrait; type 1: the frame for battles.
    Ref<Sprite> GetHeroQulityIcon(int type = -1) const;
    Ref<Sprite> GetHeroQulityLevelIcon() const;  // returns the picture of the marks for steps within the quality
    Ref<Sprite> GetHeroQulityLevelBackGroundIcon() const;
    // Returns the hero's step within the quality, which is shown by as many marks.
    int GetHeroQulityCurShowLevel() const;

private:
    float SumOf(const std::vector<int32_t>& shares) const;
    BOUND_RECORD(HeroData)  // lets patches use this class
};
