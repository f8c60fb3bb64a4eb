#pragma once

namespace Ovren::GDS {
class CastleDefense;
}

// Rules for castles. Client and server share them.
namespace CastleRules {

constexpr int kKingsCity = 1;     // number of the king's city among the castles of each map
constexpr int kCapitalKind = 11;  // id of capitals in the table MapBuildingType
constexpr int kKingsOffice = 1;
// `OfficalType` of the honourable offices in the table CastleOfficial. Offices of other types are punishments.
constexpr int kHonourable = 1;

enum BattleState : int32_t {
    BattleState_None = 0,           // at peace, held by its own garrison
    BattleState_Battle_Occupy = 3,  // at war, held by an alliance for now
    BattleState_Occupy = 4,         // won by an alliance until the next war
    BattleState_Battle = 5,         // at war, still held by its own garrison
};
constexpr bool IsHeld(int state) { return state == BattleState_Battle_Occupy || state == BattleState_Occupy; }
constexpr bool IsOpen(int state) { return state == BattleState_Battle_Occupy || state == BattleState_Battle; }
constexpr bool IsKnown(int state) { return state == BattleState_None || IsHeld(state) || IsOpen(state); }

using Counts = std::vector<std::pair<int32_t, int32_t>>;     // pairs of an id and its count
Counts GarrisonOf(const Ovren::GDS::CastleDefense& castle);  // the castle's own soldiers, by their ids in Army
Counts GiftsOf(const Ovren::GDS::CastleDefense& castle);     // items that the castle's lord can give to players

struct Strength {
    int64_t size = 0, power = 0;
};
Strength StrengthOf(const Counts& garrison);

}  // namespace CastleRules
