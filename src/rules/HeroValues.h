#pragma once
#include <cstdint>
#include <vector>

#include "engine/Ref.h"

namespace Msg {
struct Hero;
}
namespace Ovren::GDS {
class HeroCombo;
}

// What a hero is able to do, by the tables. Game and server reckon alike.
namespace HeroValues {

inline constexpr int32_t kTitan = 23001;  // his row among the heroes

enum Attribute : int32_t { Strength, Agility, Intelligence, Tenacity };
inline constexpr int kAttributes = 4;
inline constexpr int kSlots = 6;  // for equipment

int32_t QualityOf(const Msg::Hero& hero);                   // from 1
int32_t AttributeOf(const Msg::Hero& hero, int attribute);  // 0 for any other number
std::vector<int32_t> SkillsOf(const Msg::Hero& hero);       // that his quality has unlocked, the active one first
int32_t CombatValueOf(const Msg::Hero& hero);
Ref<Ovren::GDS::HeroCombo> ComboOf(const std::vector<int32_t>& heroes);  // that these three form

// The rows of a hero's stars and qualities are numbered like this.
constexpr int32_t RowOf(int heroId, int step) { return heroId * 100 + step; }

}  // namespace HeroValues
