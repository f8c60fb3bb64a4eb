#pragma once
#include "server/world/map/Atlas.h"

namespace Ovren::GDS {
class LeagueBuilding;
}

namespace server {

// A building of an alliance. While it stands, the map has a MapNode for it.
struct Structure {
    int64_t alliance = 0;
    int32_t id = 0;  // kind of building: an id in the table LeagueBuilding
    MapTile tile;
    // Time of creation; unique. Where two buildings claim the same tile, it belongs to the alliance of the older one.
    int32_t created = 0;
    int64_t placer = 0;
    int32_t durability = 0;  // durability at the time `since`; DurabilityOf returns the present one
    int64_t since = 0, fireEnd = 0;
    int64_t returns = 0;  // after the building's removal: time from which the alliance can place this kind again
    BOUND_RECORD(Structure)

    Ref<Ovren::GDS::LeagueBuilding> Row() const;
    MapRules::Square Land() const;  // returns the land that the building claims; may be empty
};

// The buildings of all alliances, the oldest first, and the removed ones that their alliance can't place again yet.
// Stored in a single record with the id 0.
struct Structures {
    std::vector<Structure> standing, gone;
    int32_t newest = 0;
    BOUND_RECORD(Structures)

    static const Structures& Of(World& world);
    static std::optional<Structure> At(World& world, MapTile tile);
};

// Gives access to the buildings of one alliance. Its functions return copies of the buildings. If a function changes a
// building, it also sends the change to all players who see the building.
class Estate {
public:
    Estate(World& world, int64_t alliance) : world_(world), alliance_(alliance) {}

    std::vector<Structure> All() const;
    std::vector<Structure> Recovering() const;  // removed buildings that the alliance can't place again yet
    int Count(int id) const;
    bool Stands(int id) const { return Count(id) > 0; }
    int TerritoryCount() const;  // number of buildings that claim land

    int MaxDurability(const Structure& building) const;
    // Returns the building's present durability. It falls while the building burns, and grows back afterwards.
    int DurabilityOf(const Structure& building) const;
    bool Burns(const Structure& building) const { return building.fireEnd > world_.Now(); }

    static MapNode NodeOf(int id, MapTile tile);
    void Raise(int id, MapTile tile, int64_t placer);
    // Subtracts `amount` from the building's durability and sets the building on fire. If nothing is left, removes the
    // building.
    void Damage(Structure building, int64_t amount);
    void Repair(Structure building);
    void Remove(const Structure& building, bool isDefeated = false);
    void Dissolve();  // removes all buildings, because the alliance has ended

private:
    void Store(const Structure& building);
    MapNode NodeFor(const Structure& building) const;
    void TellMembers() const;

    World& world_;
    int64_t alliance_;
};

// Places the first buildings of bots' alliances.
void SettleLands(World& world, const std::vector<int64_t>& alliances);

}  // namespace server
