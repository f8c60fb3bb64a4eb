#pragma once
#include "gds/HeroColour.h"
#include "gds/HeroNew.h"
#include "gds/HeroStar.h"
#include "msg/hero.h"
#include "rules/HeroStatus.h"

namespace Ovren::GDS {
class FightSkill;
class UnactiveSkill;
}  // namespace Ovren::GDS
namespace engine {
class Sprite;
}

// One hero as the server told of him, with all that follows from it by the tables. It never changes: a hero who grows
// gets a new one. The player's own stand in HeroModel; others are made for a moment, such as the hero of another player
// or a look at the next level.
class HeroData {
public:
    explicit HeroData(Ref<Msg::Hero> hero, bool isOwned = true);
    // The same hero after a change: hero->With([](Msg::Hero& changed) { ++changed.star; })
    Ref<HeroData> With(const std::function<void(Msg::Hero& changed)>& change) const;

    const Ref<Msg::Hero> Hero;
    const bool IsHaveHero;  // he has joined the player
    const int heroId, level, exp, star;
    const int qulityLevel;  // from 1

    // Nothing where the tables are older than the server; lists can show such a hero, his screens can not.
    const Ref<Ovren::GDS::HeroNew> gdsHero;
    const Ref<Ovren::GDS::HeroStar> heroStar;
    const Ref<Ovren::GDS::HeroColour> mHeroColourTable;

    const int qulity;  // the colour in which his quality is shown, 1 to 5
    const TeamStatus teamStatus;
    const std::vector<int32_t> skills;  // that his quality has unlocked, the active one first

    bool IsNpc = false;  // he has the attributes with which his kind begins, and all its passive skills

    int GetRarity() const { return gdsHero ? gdsHero->GetQuality() : 0; }   // 1 to 5
    int GetDuty() const { return gdsHero ? gdsHero->GetGrowthType() : 0; }  // 1 fighter, 2 scout, 3 scholar, 4 guardian
    int GetMaxLevel() const { return mHeroColourTable ? mHeroColourTable->GetHeroLevelMax() : 0; }  // at this quality

    // The order of all lists of heroes: the rarest first, then those who have grown most. Below 0: he stands before.
    int CompareTo(const HeroData& other) const;

    // ---- What he is able to do. Attributes: 0 strength, 1 agility, 2 intelligence, 3 tenacity.

    int GetAttrbuteValueByType(int type) const;
    int GetStength() const { return GetAttrbuteValueByType(0); }
    int GetAgility() const { return GetAttrbuteValueByType(1); }
    int GetIntelligence() const { return GetAttrbuteValueByType(2); }
    int GetTenacity() const { return GetAttrbuteValueByType(3); }
    static int GetHeroComboAttrbuteValueByType(int type);  // what the combo of a mission's team adds
    int GetCombateValue() const;
    int GetAttackValueOnEquip() const;
    int GetDeffenceValueOnEquip() const;
    int GetHpMaxOnEquip() const;
    float GetCritDam() const;             // what a critical hit adds, as a share
    std::string GetCritDamValue() const;  // all that it does, in per cent
    double GetAttackInterval() const;     // in seconds
    int GetAttackRange() const;
    int GetEquipmentid(int slot) const;  // 0: nothing is worn there

    // ---- Skills. Slot 0 holds the active one; nothing for one that is locked, unless that is asked for as well.

    int GetActionSkillId() const;  // 0: he has none
    Ref<Ovren::GDS::FightSkill> GetFightSkill(int slot, bool alsoLocked = false) const;
    Ref<Ovren::GDS::UnactiveSkill> GetUnactiveSkill(int slot, bool alsoLocked = false) const;
    std::vector<int32_t> GetPassiveSkillIds() const;

    // ---- How he looks and reads. What depends on a quality alone is in HeroModel.

    std::string GetHeroName() const;
    std::string GetHeroNameWithQuality() const;  // "Maren Voss+1" in the colour of his quality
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
    const std::string& GetSkeletonName() const { return gdsHero->GetSkeletonName(); }  // of his figure
    Ref<Sprite> GetHeroQulityIcon(int type = -1) const;                                // the frame around his picture
    Ref<Sprite> GetHeroQulityLevelIcon() const;  // one of the marks for steps within a quality
    Ref<Sprite> GetHeroQulityLevelBackGroundIcon() const;
    int GetHeroQulityCurShowLevel() const;  // how many of those marks

private:
    float SumOf(const std::vector<int32_t>& shares) const;
    BOUND_RECORD(HeroData)  // for patches
};
