#pragma once
#include <cstdint>
#include <utility>
#include <vector>

namespace Ovren::GDS {
class CastleDefense;
}

// What client and server know alike of the castles.
namespace CastleRules {

constexpr int kKingsCity = 1;     // its number among the castles of a map
constexpr int kCapitalKind = 11;  // a row of MapBuildingType
constexpr int kKingsOffice = 1;
constexpr int kHonourable = 1;  // a type of offices; all others are punishments

enum BattleState : int32_t {
    BattleState_None = 0,           // at peace, under its own garrison
    BattleState_Battle_Occupy = 3,  // fought for, and held by an alliance for now
    BattleState_Occupy = 4,         // won, until the next war
    BattleState_Battle = 5,         // fought for, and its own garrison still stands
};
constexpr bool IsHeld(int state) { return state == BattleState_Battle_Occupy || state == BattleState_Occupy; }
constexpr bool IsOpen(int state) { return state == BattleState_Battle_Occupy || state == BattleState_Battle; }
constexpr bool IsKnown(int state) { return state == BattleState_None || IsHeld(state) || IsOpen(state); }

using Counts = std::vector<std::pair<int32_t, int32_t>>;     // how many of each id
Counts GarrisonOf(const Ovren::GDS::CastleDefense& castle);  // by rows of Army
Counts GiftsOf(const Ovren::GDS::CastleDefense& castle);     // items that its lord hands out

struct Strength {
    int64_t size = 0, power = 0;
};
Strength StrengthOf(const Counts& garrison);

}  // namespace CastleRules
