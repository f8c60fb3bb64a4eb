/*
 * Runs Dijkstra's algorithm on a cost matrix, then follows the previous nodes back from the end.
 * Costs must not be negative, because a finished node is not visited again.
 */
#include "core/OvrenShortPath.h"

std::vector<int> OvrenShortPath::ShortestPathByDijkstra(int nStart, int nEnd) const {
    const int count = nLength;
    std::vector<int> cost = graph.at(nStart), previous(count, nStart);
    std::vector<bool> isDone(count);
    isDone[nStart] = true;
    for (;;) {
        int nearest = -1;
        for (int node = 0; node < count; ++node)
            if (!isDone[node] && cost[node] < (nearest < 0 ? kUnreachable : cost[nearest])) nearest = node;
        if (nearest < 0) break;
        isDone[nearest] = true;
        for (int node = 0; node < count; ++node) {
            // With costs 0→1 = 5, 1→2 = 3 and 0→2 = 20, node 2 drops to 8 through node 1, and the
            // way becomes 0, 1, 2.
            const int through = cost[nearest] + graph[nearest][node];
            if (isDone[node] || through >= cost[node]) continue;
            cost[node] = through;
            previous[node] = nearest;
        }
    }
    std::vector<int> way;
    if (cost.at(nEnd) < kUnreachable)
        for (int node = nEnd; way.empty() || node != nStart; node = previous[node]) way.push_back(node);
    way.push_back(nStart);
    std::reverse(way.begin(), way.end());
    return way;
}
