#pragma once

namespace Ovren::GDS {
class MapArea;
}

// The geometry of the world map, which is 1200, 800 or 500 tiles wide and high. Client and server share it.
namespace MapRules {

// The types of nodes on the map, as messages number them.
enum NodeType : int32_t {
    Monster = 1,
    Deposit = 2,
    SuperDeposit = 3,
    Capital = 7,
    KingsCity = 8,
    City = 9,
    Boss = 11,
    Barrack = 18,
    GroupBoss = 19,
    Empty = 99,
};
inline constexpr auto kAllianceBuildings = {12, 13, 14, 15, 16, 17};  // types of nodes that are alliance buildings
constexpr bool IsAllianceBuilding(int type) { return std::ranges::count(kAllianceBuildings, type) > 0; }

// Returns whether nodes of this type are monsters or bosses. An attack on any other node ends the attacker's own
// shield.
constexpr bool IsBeast(int type) { return type == Monster || type == Boss || type == GroupBoss; }

// States in which a node of the map can be shown. Burning applies to all kinds of nodes, the others only to cities.
enum State : int32_t { Burning = 1, Shielded = 2, Veiled = 3, StoresHidden = 4, Disturbed = 5 };

// ---- Blocks: the server sends the map in these pieces

inline constexpr int kBlockWidth = 8, kBlockHeight = 6;  // size of a block in tiles
constexpr int BlockOf(int x, int y) { return x / kBlockWidth * 10000 + y / kBlockHeight; }
// Returns the numbers of the blocks on the way between two tiles, in the order of the way.
std::vector<int32_t> BlocksAlong(const Msg::WPoint& from, const Msg::WPoint& to);

// ---- Areas: squares around the middle

// A rectangle of tiles, including those at its edges.
struct Square {
    int left = 0, bottom = 0, right = 0, top = 0;

    bool Holds(int x, int y) const { return x >= left && x <= right && y >= bottom && y <= top; }
    bool Meets(const Square& other) const {
        return left <= other.right && other.left <= right && bottom <= other.top && other.bottom <= top;
    }
};

// Returns the tiles that a node at this place covers. If `width` is even, they reach one tile further to the left and
// up than to the right and down.
Square Footprint(int x, int y, int width);

inline constexpr int kKingsArea = 1;
// Returns the row of MapArea that describes an area of the map at this map size. Each area has a row for each map size;
// `number` can be the id of any of them.
Ref<Ovren::GDS::MapArea> AreaOf(int mapSize, int number);
std::optional<Square> SquareOf(int mapSize, int number);
std::optional<Square> BlackLand(int mapSize);  // the area in which marches are slow
// Returns whether the land may be built on. The king's land is excluded. So are the first row and column, because
// messages leave out coordinates of 0.
bool IsOpenLand(int mapSize, const Square& tiles);

// ---- Ways, in tiles

float Distance(const Msg::WPoint& from, const Msg::WPoint& to);
float LengthIn(const Square& land, const Msg::WPoint& from, const Msg::WPoint& to);

}  // namespace MapRules
