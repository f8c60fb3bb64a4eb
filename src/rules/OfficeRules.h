#pragma once
#include "engine/render/Quality.h"
#include "gds/HeroArchaeology.h"
#include "gds/HeroOfficial.h"
#include "msg/hero.h"
#include "protocol/MessageType.h"

// What offices give and explorations ask for. Client and server reckon alike.
namespace OfficeRules {

constexpr int kFromAttributes = 1, kFromHeroes = 2;  // the type of an office's effect
int SeatsOf(const Ovren::GDS::HeroOfficial& office, int shipLevel);
// What a hero adds to an effect that has these divisors for his four attributes.
int ValueOf(const std::vector<int32_t>& ratios, const Msg::Hero& hero);

// So many of an exploring team must have at least that quality, level or star, or exactly that duty.
struct Demand {
    enum Kind { Quality, Level, Star, Duty } kind;
    int value, heroes;

    bool IsMetBy(const Msg::Hero& hero) const;
};
std::vector<Demand> DemandsOf(const Ovren::GDS::HeroArchaeology& task);  // also those that ask for nobody

int MostTasks(int effect);
int SecondsOf(const Ovren::GDS::HeroArchaeology& task, int shorterBy);
int ResetPrice(int resetTimes);  // in diamonds
int64_t NextReset(int64_t now);  // noon or midnight

}  // namespace OfficeRules
