#pragma once
#include "server/city/Troops.h"
#include "server/world/map/Atlas.h"

namespace server {

class MarchKind;

struct SoldierStack {
    int32_t kind = 0, count = 0;
    BOUND_RECORD(SoldierStack)
};

// Troops, scouts or goods away from their city. The march goes out, may fight or stay, and comes home. Stored by its
// id.
struct March {
    // Length of `cargo`. It holds the amount of diamonds at index 0, and then the amount of each resource, by its type.
    static constexpr int kCargoKinds = 5;

    int64_t id = 0, owner = 0;
    std::string kind;  // the name of the march's MarchKind
    Msg::MarchType type{};
    Msg::MarchState state{};
    MapNode target;      // the target as it was when the march left
    int64_t warned = 0;  // uid of the player whose radar shows the march; 0 means nobody
    bool isRally = false;
    int64_t captain = 0;  // id of the leader's march, if this march has joined a rally
    int32_t wait = 0;     // seconds that a rally waits in the city for its members; 0 for other marches

    // The way that the march is covering now, and its times. While the march stays somewhere, `from` and `to` are the
    // way by which it came, and `start` and `end` are the times of its stay.
    MapTile from, to;
    int32_t fromType = 0, toType = 0;
    int64_t start = 0, end = 0, plannedEnd = 0;  // plannedEnd: the end without speed-ups
    int32_t way = 0;                             // seconds between the city and the target

    std::vector<SoldierStack> soldiers;
    std::vector<int32_t> heroes;
    bool hasTitan = false, hasLost = false;
    int32_t showType = -1;  // purpose, such as a hunt; decides which effects count (MarchRules::ShowTypeOf)
    int32_t stamina = 0;    // stamina that was paid for a fight; 0 once the fight has taken place
    std::vector<int64_t> cargo;
    int32_t gathersInHour = 0;
    int64_t tax = 0;            // amount that was taken from the gathered resources as tax
    int32_t finds = 0;          // number of items found on the land of the owner's alliance
    int64_t gatheredUntil = 0;  // time up to which `cargo` contains what was gathered
    BOUND_RECORD(March)

    // All, AllOf and Find return marches that can only be read. Use `Get<March>` to change one.
    static std::vector<const March*> All(World& world);
    static std::vector<const March*> AllOf(Player& player);
    static const March* Find(World& world, const std::string& name);
    // Returns the player's march with this name. Throws a Refusal if there is none.
    static March& Own(Player& player, const std::string& name);

    std::string Name() const { return std::to_string(id); }  // the march's id in messages
    const MarchKind& Kind() const;
    bool IsOutbound() const { return state == Msg::MarchState::March; }
    bool IsMoving() const { return IsOutbound() || state == Msg::MarchState::Return; }
    bool IsWaiting() const { return state == Msg::MarchState::Wait; }
    bool IsFollowing() const { return state == Msg::MarchState::Follow; }
    bool IsThreat() const { return type == Msg::MarchType::Battle && (IsWaiting() || IsOutbound()); }
    // Returns when the march arrives at its target. Only for a march that is on its way there or still waits in the
    // city.
    int64_t Arrival() const { return end + (IsWaiting() ? way : 0); }
    MapTile Place(World& world) const;  // returns the march's present place on the way from `from` to `to`
    Troops Soldiers() const;
    int64_t Carried() const;
    // Removes soldiers from the march. The caller decides whether they are wounded or dead.
    void Lose(World& world, int soldierKind, int count);
};

// Sends a march as the player requests. If it throws a Refusal, nothing has changed.
March& Dispatch(Player& player, const Msg::C2SWorldMarch& request);
int SecondsWithoutTroops(Player& player, MapTile to, int speed);
// Returns how many seconds the march needs from its city to `to` with its present soldiers. `aimType`: type of the node
// at which it is finally aimed.
int SecondsWithTroops(World& world, const March& march, MapTile to, int aimType);
int CountSoldiers(const std::vector<const March*>& marches);

using OnSetOut = Registry<struct OnSetOutList, void(World& world, const March& march)>;

// Registers a function that is called when an attack doesn't take place, because the march turns back or finds nobody
// to fight. It is also called for a rally that is called off before it has left the city.
using OnAttackOff = Registry<struct OnAttackOffList, void(World& world, const March& march)>;

// ---- The steps of a march. Each is shown to all players whom it concerns.

void SetOut(World& world, March& march);      // starts the march: its soldiers leave the city now
void EndWait(World& world, March& rally);     // lets a rally that still gathers leave now, without those on their way
void BeginFight(World& world, March& march);  // shows the march fighting for a while; then it goes home
// Keeps the march at its target until this time; 0 means until it is called back.
void Stay(World& world, March& march, int64_t until);
// Lets a march that joins a rally wait in the leader's city, until the rally takes it along or it is sent home. The
// march isn't added to the city's guards (MapNode::marches), as Stay would do. `until` is only shown to the player.
void Halt(World& world, March& march, int64_t until);
// Lets a member's march travel as a part of its rally: it gets the target, the way and the times of the leader's march.
void Follow(World& world, March& march, const March& leader);
// Saves `percent` per cent of the time that is left until the march arrives.
void SpeedUpMarch(World& world, March& march, int percent);
// Sends the march home from anywhere; if it hasn't left yet, it is home at once.
void GoHome(World& world, March& march);
void ComeHome(World& world, March& march);  // brings the march home at once, and deletes its record
void BringAllHome(Player& player);

}  // namespace server
