/*
 * Looks for routes in a symmetric table of costs, where 0 to 3 is cheapest through 2 and 1: 1 + 2
 * + 5 = 8, against 4 + 5 = 9.
 */
#include "core/OvrenShortPath.h"

#include <gtest/gtest.h>

TEST(OvrenShortPathTest, FindsTheCheapestWay) {
    constexpr int x = OvrenShortPath::kUnreachable;
    const OvrenShortPath path{{{0, 4, 1, x, x}, {4, 0, 2, 5, x}, {1, 2, 0, 9, x}, {x, 5, 9, 0, x}, {x, x, x, x, 0}}, 5};
    EXPECT_EQ(path.ShortestPathByDijkstra(0, 3), (std::vector{0, 2, 1, 3}));
    EXPECT_EQ(path.ShortestPathByDijkstra(0, 2), (std::vector{0, 2}));
    // An unreachable target yields the start alone, while a route to itself names the node twice.
    EXPECT_EQ(path.ShortestPathByDijkstra(0, 4), std::vector{0});
    EXPECT_EQ(path.ShortestPathByDijkstra(2, 2), (std::vector{2, 2}));
}
