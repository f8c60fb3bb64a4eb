/*
 * Checks that a map keeps the order in which its keys were added, first on a fixed example and
 * then against a plain vector through 5000 random steps.
 */
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

TEST(OrderedMap, KeepsTheOrderAndReplacesInPlace) {
    OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}, {"c", 3}};
    map.Set("a", 5);
    map["c"] += 1;
    EXPECT_THAT(map, ElementsAre(Pair("b", 1), Pair("a", 5), Pair("c", 4)));
    // Unlike with std::map, indexing a missing key throws and adds nothing.
    EXPECT_THROW(map["d"], std::out_of_range);
    EXPECT_THROW(map.Add("b", 9), std::invalid_argument);
    EXPECT_EQ(map.size(), 3u);
}

TEST(OrderedMap, FindsTheSameAsASearch) {
    std::mt19937 random(3);
    OrderedMap<int64_t, int> map;
    std::vector<std::pair<int64_t, int>> expected;
    for (int step = 0; step < 5000; ++step) {
        // There are only 300 possible keys, so they recur; one that was removed and is set again
        // must move to the end.
        const int64_t key = random() % 300 * 1024;
        const auto found = std::ranges::find(expected, key, &std::pair<int64_t, int>::first);
        ASSERT_EQ(map.Contains(key), found != expected.end());
        if (random() % 3 == 0) {
            ASSERT_EQ(map.Remove(key), found != expected.end());
            if (found != expected.end()) expected.erase(found);
        } else {
            map.Set(key, step);
            if (found != expected.end())
                found->second = step;
            else
                expected.emplace_back(key, step);
        }
    }
    EXPECT_TRUE(std::ranges::equal(map, expected));
}
