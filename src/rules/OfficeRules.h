#pragma once
#include "engine/render/Quality.h"
#include "gds/HeroArchaeology.h"
#include "gds/HeroOfficial.h"
#include "msg/hero.h"
#include "protocol/MessageType.h"

// Rules for offices and explorations. Client and server share them.
namespace OfficeRules {

// Types of an office's effect: either the attributes of the heroes in the office determine it, or a skill of one of
// them brings it.
constexpr int kFromAttributes = 1, kFromHeroes = 2;
int SeatsOf(const Ovren::GDS::HeroOfficial& office, int shipLevel);
// Returns how much a hero adds to an office's effect. `ratios` are the divisors for the four attributes.
int ValueOf(const std::vector<int32_t>& ratios, const Msg::Hero& hero);

// A condition of an exploration: `heroes` of the team must have at least this quality, level or star, or exactly this
// duty.
struct Demand {
    enum Kind { Quality, Level, Star, Duty } kind;
    int value, heroes;

    bool IsMetBy(const Msg::Hero& hero) const;
};
// Returns the exploration's conditions, also those that ask for 0 heroes.
std::vector<Demand> DemandsOf(const Ovren::GDS::HeroArchaeology& task);

int MostTasks(int effect);
int SecondsOf(const Ovren::GDS::HeroArchaeology& task, int shorterBy);
// Returns how many diamonds it costs to get new explorations without waiting for NextReset. `resetTimes`: how often the
// player has paid for that since the last free reset.
int ResetPrice(int resetTimes);
int64_t NextReset(int64_t now);  // when the player gets new explorations: the next noon or midnight UTC

}  // namespace OfficeRules
