#pragma once

namespace Msg {
struct WPoint;
}

// The three sizes of the world; the tables number the areas of each by themselves.
enum class TileType : int32_t { TileType_Big = 0, TileType_Small = 1, TileType_Smaller = 2 };

// The tiles of the world map: a square of 1200, 800 or 500 a side. Tile (0, 0) lies at the lower left, and the middle
// of the map always at the same place of the scene. Around the middle is the black land, where marches are slow.
class MapGridManager {
public:
    static void SetMapSizeByServer(int size);  // other sizes than these three change nothing
    static int GetMapSize();
    static TileType CurTileType();

    static Vector3 Grid2Point(const Msg::WPoint& tile);  // its middle in the scene
    static Msg::WPoint Point2Grid(Vector3 point);

    static constexpr int InValidGrid = -100;  // the key of what lies outside
    static int GridPoint2Key(const Msg::WPoint& tile);
    static Msg::WPoint Key2GridPoint(int key);

    static float Distance(const Msg::WPoint& from, const Msg::WPoint& to);      // in tiles
    static float GetBlackNode(const Msg::WPoint& from, const Msg::WPoint& to);  // how much of it is black land
    static int GetBlackRatio();                                                 // how often a tile of that counts
};
