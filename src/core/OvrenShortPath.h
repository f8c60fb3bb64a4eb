#pragma once
#include <vector>

// Finds the cheapest way between two nodes of a small graph.
class OvrenShortPath {
public:
    static constexpr int kUnreachable = 10000;  // a way that costs so much does not exist

    std::vector<std::vector<int>> graph;  // cost of the way from one node to another
    int nLength = 0;                      // how many of its nodes count

    // The nodes from the first to the last one; the first alone when there is no way.
    std::vector<int> ShortestPathByDijkstra(int nStart, int nEnd) const;
};
