#pragma once

// Finds the cheapest way between two nodes of a small graph.
class OvrenShortPath {
public:
    static constexpr int kUnreachable = 10000;  // stands for "no way" in `graph`

    std::vector<std::vector<int>> graph;  // graph[a][b] is the cost of the way from node a to node b
    int nLength = 0;                      // number of nodes in use

    // Returns the nodes on the cheapest way from `nStart` to `nEnd`, both included; only `nStart` if there is no way.
    std::vector<int> ShortestPathByDijkstra(int nStart, int nEnd) const;
};
