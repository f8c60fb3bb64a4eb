#pragma once

// Rules for marches: their size, load and duration. Client and server share them.
namespace MarchRules {

using Soldiers = OrderedMap<int32_t, int32_t>;  // number of soldiers, by their ids in the table Army
using Effects = OrderedMap<int32_t, int32_t>;   // value of each effect, by its id in the table Effect

inline constexpr int kShortest = 10;  // shortest duration of a march, in seconds

// ---- Effects count only for the kinds of marches that their rows name in EffectShow

// Returns the kind of a march, which decides which effects count for it; -1 means that none do. `nodeType` and `cid`
// are the type and the table id of the march's target.
int ShowTypeOf(Msg::MarchType type, int nodeType, int cid, bool isRally);
// Adds the effect's value to `sums` if the effect counts for this kind of march.
void AddEffect(Effects& sums, int effect, int value, int showType);
// Adds the effects of heroes' skills to `sums`, except for skills that only work in an office.
void AddSkills(Effects& sums, const std::vector<int32_t>& skills, int showType);
// Adds the effects of the combo, if these heroes form one.
void AddCombo(Effects& sums, const std::vector<int32_t>& heroes, int showType);

// ---- Size and load

int Size(int base, int bonus);
int64_t Load(const Soldiers& soldiers, int bonus);
int SlowestSpeed(const Soldiers& soldiers);  // speed of the slowest soldiers; INT32_MAX if there are none

// Returns the share of transported goods that is lost on the way. `lowerBy`: the sum of the effects that lower it.
int TransportTax(int lowerBy);

// Returns how many marches a player can have at the same time, without scouts. `effect`: the player's value of the
// effect MarchQueue.
int MostMarches(int effect);

// Ids in the table AssemblingTime. It contains the times for which a rally can wait for its members: against an
// ordinary target, and against a group boss.
inline constexpr int kUsualWaits = 1, kGroupBossWaits = 2;

// ---- Time

enum SpeedKind : int32_t { Ordinary = 0, Reinforcing = 1, Hunting = 2 };
SpeedKind SpeedKindOf(Msg::MarchType type, int nodeType);
std::vector<int32_t> SpeedEffectsOf(int speedKind);

// Returns how many seconds a march takes without any bonus. Each tile of black land, where marches are slow, counts
// several times.
int PlainSeconds(int mapSize, const Msg::WPoint& from, const Msg::WPoint& to, int speed);
int ApplySpeedBonus(float seconds, int shortest, int speedEffect);
// Multiplies a march's duration by the factor that ServerConfig has for `speedKind`; returns at least kShortest.
int Magnify(int seconds, int speedKind);
// Returns the final duration of a march, as the player sees it before sending the march. Applies the speed bonus and
// Magnify; a march to a group boss takes a third of the time.
int Seconds(int plainSeconds, int speedEffect, int speedKind, bool isToGroupBoss = false);
// Returns whether a newcomer has never hunted. The first march against a monster takes only the InitialGuideMoveTime of
// ServerConfig, so that the player sees it arrive. `strongestBeaten`: the highest level of the monsters beaten so far.
constexpr bool IsNewToHunting(int strongestBeaten, int shipLevel) {
    constexpr int kLastSmallShip = 3;
    return strongestBeaten == 0 && shipLevel <= kLastSmallShip;
}

}  // namespace MarchRules
