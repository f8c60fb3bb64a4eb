/*
 * Checks the grid's arithmetic: conversions between tiles, keys and scene points, the order in
 * which the keys of an area are listed, crossing lines, and the length of a way through black
 * land. The tests share the fixture's tables and start on a map of 1200 tiles. Expected keys are
 * built with GridPoint2Key, so they don't depend on how a key is encoded.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "tables/TableSource.h"
#include "world/map/MapGridManager.h"

namespace {

Msg::WPoint At(int x, int y) { return {.x = x, .y = y}; }

// The large map has a square of black land from 550 to 650. Tables are read once in a process, so these tests are a
// program of their own.
class MapGridTest : public testing::Test {
protected:
    MapGridTest() {
        SetTableSource([](const std::string& name) -> std::string {
            if (name == "MapArea") return "2\t0\t600,600\t0\t50\t-\t0\n";
            return name == "ServerConfig" ? "1\tBlackLandRatio\tInt\t2\n2\tBlackLandArea\tInt[][]\t1200@2,800@102\n"
                                          : "";
        });
        // Needed before each test, since the size outlasts a test and one of them changes it to
        // 500.
        MapGridManager::SetMapSizeByServer(1200);
    }
    // As a member, the engine is constructed before the constructor's body sets the tables and the
    // size.
    Engine engine;
};

TEST_F(MapGridTest, TilesStandAroundTheMiddleOfTheScene) {
    EXPECT_EQ(MapGridManager::Grid2Point(At(0, 0)), Vector3(10, 0, 10));
    EXPECT_EQ(MapGridManager::GridPoint2Key(At(1200, 0)), MapGridManager::InValidGrid);
    MapGridManager::SetMapSizeByServer(700);
    EXPECT_EQ(MapGridManager::GetMapSize(), 1200);
    MapGridManager::SetMapSizeByServer(500);
    EXPECT_EQ(MapGridManager::Grid2Point(At(0, 0)), Vector3(7010, 0, 7010));
    const Msg::WPoint last = MapGridManager::Point2Grid(MapGridManager::Grid2Point(At(499, 3)));
    // Tile (499, 3) lies in the last column and has unequal coordinates, so a wrong row width or
    // swapped axes would show.
    const Msg::WPoint same = MapGridManager::Key2GridPoint(MapGridManager::GridPoint2Key(last));
    EXPECT_TRUE(same.x == 499 && same.y == 3);
}

TEST_F(MapGridTest, KeysComeInTheOrderOfTheirShape) {
    const auto key = [](int x, int y) { return MapGridManager::GridPoint2Key(x, y); };
    // x falls fastest, then y rises. Length 2 reaches from the tile to x - 1 and y + 1; length 3
    // starts at (11, 19), one tile off in both directions.
    EXPECT_EQ(MapGridManager::ServerdPoint2Keys(MakeRef<Msg::WPoint>(At(10, 20)), 2, true),
              (std::vector{key(10, 20), key(9, 20), key(10, 21), key(9, 21)}));
    EXPECT_EQ(MapGridManager::ServerdPoint2Keys(MakeRef<Msg::WPoint>(At(10, 20)), 3, true).front(), key(11, 19));

    // The sevens show which slots are left untouched.
    std::vector<int> keys(20, 7);
    EXPECT_FALSE(MapGridManager::GetRangeByKey(key(5, 5), 0, keys));
    // A range of 1 has 3 x 3 tiles, but the span has room for 4. Filling stops there, so the fifth
    // slot keeps its 7.
    EXPECT_TRUE(MapGridManager::GetRangeByKey(key(5, 5), 1, std::span(keys).first(4)));
    EXPECT_EQ(std::vector(keys.begin(), keys.begin() + 5),
              (std::vector{key(4, 4), key(4, 5), key(4, 6), key(5, 4), 7}));
    // The ring is the 5 x 5 block without the inner 3 x 3: 25 - 9 = 16 keys. The other 4 of the 20
    // slots become InValidGrid, and (4, 6) is missing as part of the inner block.
    MapGridManager::GetRingByKey(key(5, 5), 1, 2, keys);
    EXPECT_EQ(std::ranges::count(keys, MapGridManager::InValidGrid), 4);
    EXPECT_EQ(std::ranges::count(keys, key(4, 6)), 0);

    EXPECT_EQ(MapGridManager::KeyToward(key(5, 5), 8, 2), key(5, 7));
    EXPECT_EQ(MapGridManager::KeyToward(0, 5, 4, 1), MapGridManager::InValidGrid);
    EXPECT_EQ(MapGridManager::GridPoint2ServerVision(17, 13), 20002);
    EXPECT_EQ(MapGridManager::GridPoint2ServerVisionPoint(100, 50, 4).x, 112);
}

TEST_F(MapGridTest, LinesCrossAlsoWhereTheyTouch) {
    EXPECT_TRUE(MapGridManager::SegmentIntersects(At(0, 0), At(1199, 1199), At(0, 1199), At(1199, 0)));
    // The first line ends at (5, 5), exactly on the second, where x + y = 10. In the next case it
    // ends at a sum of 1000, short of 1199.
    EXPECT_TRUE(MapGridManager::SegmentIntersects(At(0, 0), At(5, 5), At(0, 10), At(10, 0)));
    EXPECT_FALSE(MapGridManager::SegmentIntersects(At(0, 0), At(500, 500), At(0, 1199), At(1199, 0)));
}

TEST_F(MapGridTest, TheWayThroughTheBlackLandIsMeasured) {
    const struct {
        // Only the part inside the square counts: from (500, 500) to (600, 600) it starts at 550,
        // which gives 50 times the root of 2, or 70.71. From (600, 640) upwards, 10 tiles remain
        // until 650.
        Msg::WPoint from, to;
        float length;
    } ways[] = {{At(500, 600), At(700, 600), 100},    {At(560, 560), At(640, 640), 113.137f},
                {At(500, 500), At(600, 600), 70.71f}, {At(500, 500), At(700, 700), 141.42f},
                {At(10, 600), At(540, 600), 0},       {At(600, 640), At(600, 900), 10},
                {At(500, 640), At(560, 700), 0}};
    for (const auto& way : ways) EXPECT_NEAR(MapGridManager::GetBlackNode(way.from, way.to), way.length, 0.01);
}

}  // namespace
