#pragma once
#include "gds/CastleDefense.h"
#include "rules/CastleRules.h"
#include "rules/SystemMailId.h"
#include "server/events/activities/Activities.h"
#include "server/world/marches/March.h"

namespace server {

// A castle for which alliances fight in the wars: the king's city, one of its gates, or a capital.
struct Castle {
    int32_t id = 0;  // id in the table CastleDefense
    int32_t state = CastleRules::BattleState_None;
    int64_t alliance = 0, lord = 0;  // the alliance that holds the castle, and the player who has conquered or rules it
    // When the alliance took the castle; 0 if the castle was stored by an earlier version, which didn't note it.
    int64_t heldSince = 0;
    // Only for gates of the king's city: time at which the gate next wounds soldiers in the city. It does so again and
    // again while an alliance holds it during a war. In spite of the field's name, the hold doesn't end then.
    int64_t heldUntil = 0;
    // The husks, old war machines, that still guard the castle. There are none while an alliance holds it.
    std::vector<SoldierStack> husks;
    // Ids of the alliances that have applied to fight for this castle; only capitals have any.
    std::vector<int64_t> applicants;
    BOUND_RECORD(Castle)

    const Ovren::GDS::CastleDefense& Row() const;
    int Type() const;  // the type of the castle's map node
    int War() const;   // type of the activity during which alliances fight for this castle
    MapNode Node(World& world) const;
    bool IsOpen() const { return CastleRules::IsOpen(state); }
    bool HasApplied(int64_t allianceId) const { return std::ranges::count(applicants, allianceId) > 0; }
    int64_t PhaseEnd(World& world) const;
};

struct Officer {
    int32_t office = 0;  // id in the table CastleOfficial
    int64_t uid = 0;
    BOUND_RECORD(Officer)
};

// The castles of the map and the king's court.
struct Kingdom {
    std::vector<Castle> castles;
    std::vector<Officer> court;  // the officers of the kingdom, including the king
    BOUND_RECORD(Kingdom)

    static Kingdom& Of(World& world) { return world.Get<Kingdom>(0); }
    // Returns the castle with this id. Throws a Refusal if there is none.
    Castle& Find(int id);
    int64_t HolderOf(int office) const;  // uid of the player in this office; 0 means none
};

std::vector<Ref<Ovren::GDS::CastleDefense>> CastlesOfTheMap();
int NodeTypeOf(const Ovren::GDS::CastleDefense& castle);

void SendCastleMail(World& world, const std::vector<int64_t>& players, SystemMailId::Id mail,
                    const std::vector<std::string>& words, const std::vector<int32_t>& oneOfEach = {});

// ---- The wars (WarHandlers.cpp)

// Events in a castle's log. The values are their ids in the table CastleRecord.
enum class CastleNews { Conquered = 1, Lost, Held, GivenUp, Won, Attacked };
void LogAtCastle(World& world, const Castle& castle, CastleNews news, int64_t uid);

// Returns the time of a war: of the one that is going on, otherwise of the next one. `type` is the type of the war's
// activity.
std::optional<ActivityRun> WarRun(World& world, int type);
bool TakesApplications(World& world);
// Gives the castle to the conqueror's alliance, until another alliance takes it. The alliance that holds it at the end
// of the war keeps it until the next war.
void Conquer(World& world, Castle& castle, int64_t conqueror);

// ---- Other alliances (Rivals.cpp)

void EnlistRivals(World& world);  // lets each alliance that a bot leads apply for one capital
void SendRivals(World& world, const Castle& castle);

// ---- The crown (CourtHandlers.cpp)

// Describes the king, or the player who holds another castle. The field `index` is the number of the latest king in the
// list of kings, for example 3 for the third. Before the function Crown adds a new king to that list, it raises the
// number by 1.
Ref<Msg::CastleLeader> DescribeLord(World& world, int64_t uid);
void Crown(World& world, const Castle& city);
void Depose(World& world);  // ends the king's reign, with all offices, gifts and the flag

}  // namespace server
