#pragma once

// The three sizes of the world map. Each size has its own rows in the tables of areas and castles.
enum class TileType : int32_t { TileType_Big = 0, TileType_Small = 1, TileType_Smaller = 2 };

// Converts between the tiles of the world map and places in its scene. The map is a square with 1200, 800 or 500 tiles
// a side. Tile (0, 0) lies at the lower left; the middle of the map always has the same place in the scene. Around the
// middle is the black land, where marches are slow.
class MapGridManager {
public:
    // ---- The size. Sizes other than 1200, 800 and 500 are ignored.
    static void SetMapSizeByServer(int size);
    static void SetMapTileType(TileType type);
    static void SetMapSize(int size);
    static int GetMapSize();
    static TileType CurTileType();
    static inline int DefaultServerId = 0;  // id of the server on which the player's city stands

    // ---- Tiles in the scene
    static constexpr float PixelGridW = 20, PixelGridY = 20;  // size of a tile in the scene
    static constexpr Vector3 HalfGrid{-10, 0, 10};
    // Returns the vector from the middle of a node's tile to the middle of the node; `width` is the node's width in
    // tiles.
    static Vector3 GetServerOffset(int width);
    static Vector3 Grid2Point(int x, int y);  // returns the place of the tile's middle in the scene
    static Vector3 Grid2Point(const Msg::WPoint& tile);
    static Vector3 Grid2PointByKey(int key);
    static Msg::WPoint Point2Grid(Vector3 point);
    // Returns the middles of two nodes, as x and z. Use the width 0 for an empty tile.
    static std::pair<Vector2, Vector2> GetLineInScreen(const Msg::WPoint& from, const Msg::WPoint& to, int fromWidth,
                                                       int toWidth);

    // ---- Keys, which pack a tile into one number
    static constexpr int InValidGrid = -100;  // key of tiles outside the map
    static int GridPoint2Key(int x, int y);
    static int GridPoint2Key(const Msg::WPoint& tile);
    static int GridPoint2Key(const Ref<Msg::WPoint>& tile);  // returns the key of the tile; -1 if `tile` is nothing
    static Msg::WPoint Key2GridPoint(int key);
    // Returns the keys of a square of tiles, row by row upwards from tile (x, y). Rows run to the right, or with
    // `IsShow` to the left.
    static std::vector<int> GridPoint2Keys(int x, int y, int width, bool IsShow);
    static void GridPoint2Keys(int x, int y, int width, const std::function<void(int x, int y)>& visit, bool IsShow);
    // Returns the keys of the tiles that a node covers.
    static std::vector<int> ServerdPoint2Keys(const Ref<Msg::WPoint>& tile, int width, bool IsShow);
    // GetRangeByKey and GetRingByKey fill `keys` with the tiles up to `reach` tiles away, column by column.
    // GetRingByKey leaves out the tiles up to `inner` tiles away. Both return false if `keys` is empty; GetRangeByKey
    // also does if `reach` is 0, and then changes nothing.
    static bool GetRangeByKey(int key, int reach, std::span<int> keys);
    static bool GetRingByKey(int key, int inner, int reach, std::span<int> keys);
    static void ClearArray(std::span<int> keys);
    // KeyToward returns the key of the tile that lies `step` tiles away. KeyTowardWithDiv returns only its changed
    // coordinate. Directions are numbered as on a keypad: 2 down, 4 left, 6 right, 8 up.
    static int KeyToward(int x, int y, int direction, int step);
    static int KeyToward(int key, int direction, int step);
    static int KeyTowardWithDiv(int coordinate, int direction, int step);

    // ---- Blocks, the parts in which the server sends the map. From afar, blocks are `scale` times as wide and high.
    static std::pair<int, int> GridPoint2ServerVision(int x, int y, int scale);
    // Returns the number of the block that contains the tile. Blocks are rectangles of tiles; the server names those
    // that a march crosses.
    static int GridPoint2ServerVision(int x, int y);
    // Returns the tile in the middle of the block that contains tile (x, y). `scale`: how many times as wide and high
    // as usual the blocks are.
    static Msg::WPoint GridPoint2ServerVisionPoint(int x, int y, int scale);
    static bool IsInServerVision(const Msg::WPoint& tile, const Msg::WPoint& center, int scale);
    static bool IsGridInRange(int x, int y);  // returns whether the tile is close to the middle of the screen

    // ---- Ways, in tiles
    // Length of the way through the black land.
    static float GetBlackNode(const Msg::WPoint& from, const Msg::WPoint& to);
    // Returns how many times as long a march takes for a tile of black land as for any other tile.
    static int GetBlackRatio();
    // Returns whether `point` lies inside the rectangle from `start` to `end`, edges excluded.
    static bool ContainPoint(const Msg::WPoint& start, const Msg::WPoint& end, const Msg::WPoint& point);
    // Returns a number whose sign tells on which side of the line the point lies; 0 on the line.
    static int64_t IsLeftSideSegment(const Msg::WPoint& point, const Msg::WPoint& start, const Msg::WPoint& end);
    // Returns whether the two segments cross or touch; also true if both lie on one straight line.
    static bool SegmentIntersects(const Msg::WPoint& start, const Msg::WPoint& end, const Msg::WPoint& otherStart,
                                  const Msg::WPoint& otherEnd);
    // Returns whether the list contains exactly two different points, and outputs them. If it contains the same point
    // twice, removes one of them.
    static bool VerifyIntersection(std::vector<Vector2>& crossings, Vector2& first, Vector2& second);
};

namespace WPoint_Extension {

float Distance(const Msg::WPoint& point, const Msg::WPoint& toPoint);
float Distance(const Msg::WPoint& point, int tx, int ty);
float DistanceSquare(const Msg::WPoint& point, int tx, int ty);
// Returns whether the point lies in the rectangle or on its edge.
bool IsInSide(const Msg::WPoint& point, const Rect& rect);

}  // namespace WPoint_Extension
