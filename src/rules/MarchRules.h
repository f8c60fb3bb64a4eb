#pragma once
#include "engine/OrderedMap.h"
#include "msg/enum.h"

namespace Msg {
struct WPoint;
}

// How large a march may be, what it carries and how long it takes. Game and server reckon alike.
namespace MarchRules {

using Soldiers = OrderedMap<int32_t, int32_t>;  // how many of each kind
using Effects = OrderedMap<int32_t, int32_t>;   // the value of each

inline constexpr int kShortest = 10;  // seconds that any march takes

// ---- Effects count only for the kinds of marches that their rows name in EffectShow

// `nodeType` and `cid` are those of the target; -1 when no effect counts.
int ShowTypeOf(Msg::MarchType type, int nodeType, int cid, bool isRally);
void AddEffect(Effects& sums, int effect, int value, int showType);               // if it counts
void AddSkills(Effects& sums, const std::vector<int32_t>& skills, int showType);  // of heroes; not those of offices
void AddCombo(Effects& sums, const std::vector<int32_t>& heroes, int showType);   // if these three form one

// ---- Size and load

int Size(int base, int bonus);
int64_t Load(const Soldiers& soldiers, int bonus);
int SlowestSpeed(const Soldiers& soldiers);  // INT32_MAX without any

// What of transported goods is lost on the way: a share.
int TransportTax(int lowerBy);

int MostMarches(int effect);  // at once, beside a scout

inline constexpr int kUsualWaits = 1, kGroupBossWaits = 2;  // rows of AssemblingTime: how long rallies may wait

// ---- Time

enum SpeedKind : int32_t { Ordinary = 0, Reinforcing = 1, Hunting = 2 };
SpeedKind SpeedKindOf(Msg::MarchType type, int nodeType);
std::vector<int32_t> SpeedEffectsOf(int speedKind);

// Without any effect. A tile of black land counts several times.
int PlainSeconds(int mapSize, const Msg::WPoint& from, const Msg::WPoint& to, int speed);
int ApplySpeedBonus(float seconds, int shortest, int speedEffect);
int Magnify(int seconds, int speedKind);  // by the server's factor for the kind; never below the shortest
// All three in their order, as the player is told before he sends the march.
int Seconds(int plainSeconds, int speedEffect, int speedKind, bool isToGroupBoss = false);

}  // namespace MarchRules
