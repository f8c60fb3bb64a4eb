/*
 * Checks how MapGridManager converts between tiles, keys and points of the scene, and how it
 * measures the part of a way that lies in black land. The fixture supplies the tables as text and
 * sets the map's size before each test.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "msg/dataModel.h"
#include "tables/TableSource.h"
#include "world/map/MapGridManager.h"

namespace {

Msg::WPoint At(int x, int y) { return {.x = x, .y = y}; }

// With a square of black land from 550 to 650 on the large map.
class MapGridTest : public testing::Test {
protected:
    MapGridTest() {
        SetTableSource([](const std::string& name) -> std::string {
            if (name == "MapArea") return "2\t0\t600,600\t0\t50\t-\t0\n";
            return name == "ServerConfig" ? "1\tBlackLandRatio\tInt\t2\n2\tBlackLandArea\tInt[][]\t1200@2,800@102\n"
                                          : "";
        });
        // Set for each test, because the size is shared and the first test leaves it at 500.
        MapGridManager::SetMapSizeByServer(1200);
    }
    Engine engine;
};

TEST_F(MapGridTest, TilesStandAroundTheMiddleOfTheScene) {
    EXPECT_EQ(MapGridManager::Grid2Point(At(0, 0)), Vector3(10, 0, 10));
    EXPECT_EQ(MapGridManager::GridPoint2Key(At(1200, 0)), MapGridManager::InValidGrid);
    MapGridManager::SetMapSizeByServer(700);
    EXPECT_EQ(MapGridManager::GetMapSize(), 1200);
    MapGridManager::SetMapSizeByServer(500);
    // A map of 500 tiles lies in the middle of the space for 1200: 350 tiles are free before it,
    // which at 20 units each move the first tile from 10 to 7010.
    EXPECT_EQ(MapGridManager::Grid2Point(At(0, 0)), Vector3(7010, 0, 7010));
    const Msg::WPoint last = MapGridManager::Point2Grid(MapGridManager::Grid2Point(At(499, 3)));
    const Msg::WPoint same = MapGridManager::Key2GridPoint(MapGridManager::GridPoint2Key(last));
    EXPECT_TRUE(same.x == 499 && same.y == 3);
}

TEST_F(MapGridTest, TheWayThroughTheBlackLandIsMeasured) {
    const struct {
        // The first way crosses the square from 550 to 650, hence 100. The last one passes its
        // corner: it reaches y = 650 at x = 510 already.
        Msg::WPoint from, to;
        float length;
    } ways[] = {{At(500, 600), At(700, 600), 100},    {At(560, 560), At(640, 640), 113.137f},
                {At(500, 500), At(600, 600), 70.71f}, {At(500, 500), At(700, 700), 141.42f},
                {At(10, 600), At(540, 600), 0},       {At(600, 640), At(600, 900), 10},
                {At(500, 640), At(560, 700), 0}};
    for (const auto& way : ways) EXPECT_NEAR(MapGridManager::GetBlackNode(way.from, way.to), way.length, 0.01);
}

}  // namespace
