#pragma once

namespace Ovren::GDS {
class HeroCombo;
}

// Values of a hero, calculated from the tables. Client and server share them.
namespace HeroValues {

inline constexpr int32_t kTitan = 23001;  // the titan's id in the table HeroNew

enum Attribute : int32_t { Strength, Agility, Intelligence, Tenacity };
inline constexpr int kAttributes = 4;
inline constexpr int kSlots = 6;  // pieces of equipment that a hero can wear

int32_t QualityOf(const Msg::Hero& hero);                   // the hero's quality, 1 or more
int32_t AttributeOf(const Msg::Hero& hero, int attribute);  // returns the attribute's value; 0 for an unknown attribute
// Returns the skills that the hero's quality has unlocked, the active one first.
std::vector<int32_t> SkillsOf(const Msg::Hero& hero);
int32_t CombatValueOf(const Msg::Hero& hero);
// Returns the combo that three heroes form. Returns nothing if they form none, or if there aren't three.
Ref<Ovren::GDS::HeroCombo> ComboOf(const std::vector<int32_t>& heroes);

// Returns the id that a hero with this star has in the table HeroStar, or with this quality in HeroColour. `step`: the
// star or quality.
constexpr int32_t RowOf(int heroId, int step) { return heroId * 100 + step; }

}  // namespace HeroValues
